using Tovari.Engine;

namespace Tovari;

/// <summary>A list item that shows a record and can be found by the record's id.</summary>
public abstract class GameCacheScrollItemComponent : Component
{
    /// <summary>Returns whether the item's record has this id.</summary>
    public abstract bool IsEqualsElement(long id);
}
