namespace Tovari;

public partial class DefenceBuildingMaster
{
    private const int FRAMES_PER_SECOND = 50;

    /// <summary>Damage per second, as screens show it.</summary>
    public static int GetDisplayAttackDamage(int damage, int fireSpanFrame) => damage * FRAMES_PER_SECOND / fireSpanFrame;

    /// <summary>Both limits are in range.</summary>
    /// <param name="sqrDistance">From the building's centre, in cells.</param>
    public bool IsInRange(FixedPoint sqrDistance) =>
        sqrDistance <= FixedPoint.Create(MaxRange * MaxRange) && sqrDistance >= FixedPoint.Create(MinRange * MinRange);

    /// <summary>The shooting values of any kind of defence building; null for other records.</summary>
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
    /// <summary>The trigger values of any trap that watches a disc; null for other records.</summary>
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

    /// <summary>What screens show for a bomb's fire, which burns every tenth frame.</summary>
    public int GetDisplayBurnDamage() => Damage * BURNS_PER_SECOND;
}

public partial class TrapSpringMaster
{
    /// <summary>What one unit of the card takes of the spring's mana.</summary>
    public static int GetWeight(CardType card) => card.InitialMana / card.UnitTotalCount;
}

public partial class TrapBallMaster
{
    /// <summary>Heavy troops stand their ground and take a quarter.</summary>
    public static int GetDamageAgainst(CardBranch branch, int damage) =>
        branch is CardBranch.Ram or CardBranch.Catapult or CardBranch.HeavySoldier or CardBranch.WarElephant ? damage >> 2 : damage;
}

public partial class ResourceProduceBuildingMaster
{
    private static readonly FixedPoint SECONDS_PER_HOUR = FixedPoint.Create(3600);

    /// <summary>However much it makes, time goes on between two units.</summary>
    public static FixedPoint GetSecondsPerUnit(int resourcePerHour) => MathUtils.Max(SECONDS_PER_HOUR / resourcePerHour, FixedPoint.SMALLEST_FRACTION);
}

public partial class ObstacleMaster
{
    private const int JEWEL_REWARD = 10;

    /// <summary>The rare obstacles, which grow by a chance of their own.</summary>
    public bool IsJewel() => MinReward >= JEWEL_REWARD;
}
