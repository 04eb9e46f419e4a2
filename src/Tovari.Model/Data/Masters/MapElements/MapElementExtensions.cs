namespace Tovari;

/// <summary>What follows from a map element's master alone.</summary>
public static partial class MapElementExtensions
{
    private const int LEVEL_MASK = 0xff;

    public static MapType CalculateMapType(MapElementMaster master) => (MapType)(byte)(master.Id >> 8);

    public static MapType ToMapType(VKBuildingType value) => (MapType)(byte)((int)value >> 8);

    /// <summary>The id without the level, which is also that of level 0.</summary>
    public static int GetBaseId(MapElementMaster master) => master.Id & ~LEVEL_MASK;

    public static TimeSpan GetTotalBuildTime(MapElementMaster master) => new(master.BuildDurationSpan);

    public static int GetMaxLevel(MapElementMaster master, MapElementMasterType mapElemMasterId)
    {
        while (MapElementMasterGetter.GetOrDefault(master.Id + 1, mapElemMasterId) is { } next)
            master = next;
        return master.Level;
    }

    public static bool IsMaxLevel(MapElementMaster master, MapElementMasterType mapElemMasterId) =>
        !MapElementMasterGetter.Exists(master.Id + 1, mapElemMasterId);

    public static long GetReleaseDateTime(MapElementMaster master) => master.ReleaseDateTime;

    public static bool GetIsReleased(MapElementMaster master) => TimeService.GetCurrentServerTime().Ticks >= master.ReleaseDateTime;

    /// <summary>
    /// Moves <paramref name="val"/> to the table that holds what is particular to the kind of element. False when the
    /// record carries another kind's table.
    /// </summary>
    public static bool GetMasterSpecialization<T>(MapElementMaster? master, MapElementSpecialization kind, ref T? val) where T : Table, new()
    {
        if (kind == MapElementSpecialization.NONE)
            val = null;
        if (kind == MapElementSpecialization.NONE || master == null || master.SpecializationType != kind)
            return false;
        val = master.GetSpecialization(val ?? new T());
        return true;
    }
}
