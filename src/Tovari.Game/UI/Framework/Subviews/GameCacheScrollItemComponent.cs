using Tovari.Engine;

namespace Tovari;

/// <summary>An item of a list that can be found by the id of the record that it shows.</summary>
public abstract class GameCacheScrollItemComponent : Component
{
    public abstract bool IsEqualsElement(long id);
}
