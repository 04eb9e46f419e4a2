using Tovari.Engine;

namespace Tovari;

/// <summary>Tells which record of a server's cache an item of a list shows.</summary>
public abstract class GameCacheScrollItemComponent : Component
{
    public abstract bool IsEqualsElement(long id);
}
