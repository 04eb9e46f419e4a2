namespace Tovari;

/// <summary>The kind of target that units seek first.</summary>
public enum CardFavorite : byte
{
    Any,
    DefenceBuilding,
    Wall,
    Treasure,
    SelfSideUnit,
    Grave,
    OtherSideUnit,
    Barracks,
}
