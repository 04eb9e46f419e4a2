/*
 * Names a building by the text of its type's own ToString, also for map elements.
 */
namespace Tovari;

/// <summary>The names that players read.</summary>
public static partial class NameUtils
{
    public static string GetDisplayName(VKBuildingType type) => type.ToString();

    public static string GetElementDisplayName(MapElement element) => GetDisplayName(element.BuildingType);
}
