namespace Tovari;

/// <summary>The effects of a building's material when the building is hit or destroyed.</summary>
public static class BuildingDamageEffectTypeExtension
{
    public static BuildingMaterialType GetDamageEffectType(MapElement mapElement) => BuildingData.Of(mapElement).Damage.At(mapElement.Level);

    public static BuildingMaterialType GetCrashEffectType(MapElement mapElement) => BuildingData.Of(mapElement).Crash.At(mapElement.Level);

    /// <summary>Returns an empty string for materials without an effect.</summary>
    public static string GetDamageEffectPath(BuildingMaterialType type) => type switch
    {
        BuildingMaterialType.STONE => FXPrefabPaths.BUILDING_DAMAGE_STONE,
        BuildingMaterialType.WOOD => FXPrefabPaths.BUILDING_DAMAGE_WOOD,
        _ => "",
    };

    /// <inheritdoc cref="GetDamageEffectPath"/>
    public static string GetCrashEffectPath(BuildingMaterialType type) => type switch
    {
        BuildingMaterialType.NORMAL => FXPrefabPaths.BUILDING_CRASH,
        BuildingMaterialType.STONE => FXPrefabPaths.BUILDING_CRASH_STONE,
        BuildingMaterialType.WOOD => FXPrefabPaths.BUILDING_CRASH_WOOD,
        BuildingMaterialType.STONE_AND_WOOD => FXPrefabPaths.BUILDING_CRASH_STONE_AND_WOOD,
        _ => "",
    };
}
