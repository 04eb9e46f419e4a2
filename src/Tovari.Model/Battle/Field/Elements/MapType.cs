namespace Tovari;

/// <summary>The kind of a map element, regardless of its variant.</summary>
public enum MapType : byte
{
    /// <summary>No element. Marks the cells in <see cref="Field.Map"/> that aren't the upper left cell of an element.</summary>
    Room,
    Wall,
    Mortar,
    TrapBall,
    AirDefenceTower,
    TrapBomb,
    Cannon,
    TrapSpring,
    Barrack,
    AirDefenseTrap,
    ResourceProduction,
    Castle,
    ResourceStorage,
    HQ,
    BuildersHut,
    AirDefenceMissile,
    EvolutionLaboratory,
    Obstacle,
    Decoration,
    MagicLaboratory,
    ReinforcementCastle,
    Fountain,
    Railgun,
    ManaStorage,
    TeslaTrap,
    TeslaTower,
    TovariMortar,
    Ballista,
    FireArcherTower,
    TrapAmbush,
    SpearLauncher,
}
