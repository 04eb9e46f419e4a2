using Tovari.Engine;

namespace Tovari;

/// <summary>Identifies the record that an item of a list shows.</summary>
public abstract class GameCacheScrollItemComponent : Component
{
    public abstract bool IsEqualsElement(long id);
}
