namespace Tovari.Content;

/// <summary>
/// The names of everything that can stand in a town, with the ids of level 0. Each kind of statue and obstacle has its own entry.
/// </summary>
internal static class BuildingNames
{
    public static readonly (string Name, int Id)[] All =
    [
        .. Enum.GetValues<VKBuildingType>().Select(type => ($"{type}", (int)type)),
        .. Enum.GetValues<DecorationType>().Where(kind => kind != DecorationType.Undefined)
            .Select(kind => ($"{kind}", (int)VKBuildingType.Decoration | (int)kind << 16)),
        .. Enum.GetValues<ObstacleType>().Where(kind => kind != ObstacleType.Undefined)
            .Select(kind => ($"{kind}", (int)VKBuildingType.ObstacleType | (int)kind << 16)),
    ];

    public static string GetName(int baseId) => Array.Find(All, building => building.Id == baseId).Name ?? $"{baseId}";
}
