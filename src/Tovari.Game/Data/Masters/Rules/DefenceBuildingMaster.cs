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
