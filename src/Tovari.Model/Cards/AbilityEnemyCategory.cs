namespace Tovari;

/// <summary>Whom a bonus counts against.</summary>
public enum AbilityEnemyCategory : byte
{
    None,
    DefenceBuilding,
    ResourceBuilding,
    Wall,
    Unit,
    Castle,
}
