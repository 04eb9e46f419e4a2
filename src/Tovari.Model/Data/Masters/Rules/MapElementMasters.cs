namespace Tovari;

public partial class DefenceBuildingMaster
{
    private const int FRAMES_PER_SECOND = 50;

    /// <summary>Returns the damage per second of a building that attacks every <paramref name="fireSpanFrame"/> frames.</summary>
    public static int GetDisplayAttackDamage(int damage, int fireSpanFrame) => damage * FRAMES_PER_SECOND / fireSpanFrame;

    /// <summary>Returns whether a target is in range. Both limits are included.</summary>
    /// <param name="sqrDistance">Squared distance from the building's centre, in cells.</param>
    public bool IsInRange(FixedPoint sqrDistance) =>
        sqrDistance <= FixedPoint.Create(MaxRange * MaxRange) && sqrDistance >= FixedPoint.Create(MinRange * MinRange);

    /// <summary>Returns the attack values of any kind of defence building; null for other records.</summary>
    public static DefenceBuildingMaster? Extract(MapElementMaster master) => master.SpecializationType switch
    {
        MapElementSpecialization.DefenceBuildingMaster => master.GetSpecialization(new DefenceBuildingMaster()),
        MapElementSpecialization.BallistaMaster => master.GetSpecialization(new BallistaMaster())?.DefenceMaster,
        MapElementSpecialization.SpearLauncherMaster => master.GetSpecialization(new SpearLauncherMaster())?.DefenceMaster,
        MapElementSpecialization.FountainMaster => master.GetSpecialization(new FountainMaster())?.DefenceMaster,
        _ => null,
    };
}

public partial class RangeTrapMaster
{
    /// <summary>Returns the ranges and the delay of a trap that is triggered within a radius; null for other records.</summary>
    public static RangeTrapMaster? Extract(MapElementMaster master) => master.SpecializationType switch
    {
        MapElementSpecialization.RangeTrapMaster => master.GetSpecialization(new RangeTrapMaster()),
        MapElementSpecialization.DamagingRangeTrapMaster => master.GetSpecialization(new DamagingRangeTrapMaster())?.RangeTrapMaster,
        MapElementSpecialization.TrapAmbushMaster => master.GetSpecialization(new TrapAmbushMaster())?.RangeTrapMaster,
        MapElementSpecialization.TrapSpringMaster => master.GetSpecialization(new TrapSpringMaster())?.RangeTrapMaster,
        _ => null,
    };
}

public partial class DamagingRangeTrapMaster
{
    private const int BURNS_PER_SECOND = 5;

    /// <summary>Returns the damage per second that the UI shows for a bomb's fire, which deals damage every tenth frame.</summary>
    public int GetDisplayBurnDamage() => Damage * BURNS_PER_SECOND;
}

public partial class TrapSpringMaster
{
    /// <summary>Returns how much of the trap's mana limit one unit of the card uses up.</summary>
    public static int GetManaPerUnit(CardType card) => card.InitialMana / card.UnitTotalCount;
}

public partial class TrapBallMaster
{
    /// <summary>Returns the damage to a unit. Some branches take only a quarter.</summary>
    public static int GetDamageAgainst(CardBranch branch, int damage) =>
        branch is CardBranch.Ram or CardBranch.Catapult or CardBranch.HeavySoldier or CardBranch.WarElephant ? damage >> 2 : damage;
}

public partial class ResourceProduceBuildingMaster
{
    private static readonly FixedPoint SECONDS_PER_HOUR = FixedPoint.Create(3600);

    /// <summary>Returns the time that a building needs to produce 1 of its resource, in seconds. Never 0, even for very fast producers.</summary>
    public static FixedPoint GetSecondsPerResource(int resourcePerHour) => MathUtils.Max(SECONDS_PER_HOUR / resourcePerHour, FixedPoint.SMALLEST_FRACTION);
}

public partial class ObstacleMaster
{
    private const int MIN_GEMS_OF_JEWEL_OBSTACLE = 10;

    /// <summary>Returns whether this is one of the rare obstacles that yield many gems.</summary>
    public bool IsJewel() => MinReward >= MIN_GEMS_OF_JEWEL_OBSTACLE;
}
