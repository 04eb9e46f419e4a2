/*
 * Sends each lookup to one of two stores: the static master table for the normal type, or the set
 * that ExtraMapElementMasters holds for any other type. A type without a registered set throws
 * KeyNotFoundException in every method, even in those that tolerate an unknown id.
 */
using ExtraMaster;

namespace Tovari;

/// <summary>Looks up map element masters in the given set: the normal one or an <see cref="ExtraMapElementMaster"/>.</summary>
public static class MapElementMasterGetter
{
    public const MapElementMasterType DEFAULT = MapElementMasterType.Normal;

    public static MapElementMaster Get(int typeId, MapElementMasterType mapElemMasterId) =>
        mapElemMasterId == MapElementMasterType.Normal ? Master<MapElementMaster>.Get(typeId) : GetExtraMasters(mapElemMasterId).Get(typeId);

    /// <summary>
    /// Null means that the id is missing from the set. Loops that raise the id by 1 per level rely
    /// on this to stop after the last level.
    /// </summary>
    public static MapElementMaster? GetOrDefault(int typeId, MapElementMasterType mapElemMasterId) =>
        GetDictionary(mapElemMasterId).GetValueOrDefault(typeId);

    public static bool Exists(int typeId, MapElementMasterType mapElemMasterId) => GetDictionary(mapElemMasterId).ContainsKey(typeId);

    public static List<MapElementMaster> GetList(MapElementMasterType mapElemMasterId) =>
        mapElemMasterId == MapElementMasterType.Normal ? Master<MapElementMaster>.GetList() : GetExtraMasters(mapElemMasterId).GetList();

    public static Dictionary<int, MapElementMaster> GetDictionary(MapElementMasterType mapElemMasterId) =>
        mapElemMasterId == MapElementMasterType.Normal ? Master<MapElementMaster>.Dictionary : GetExtraMasters(mapElemMasterId).Dictionary;

    private static ExtraMapElementMaster GetExtraMasters(MapElementMasterType type) => ExtraMapElementMasters.Instance.GetByEventId(type);
}
