namespace Tovari;

/// <summary>The kind of target that a bonus applies to.</summary>
public enum AbilityEnemyCategory : byte
{
    None,
    DefenceBuilding,
    ResourceBuilding,
    Wall,
    Unit,
    Castle,
}
