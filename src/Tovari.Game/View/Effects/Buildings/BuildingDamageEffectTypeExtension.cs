namespace Tovari;

/// <summary>Selects the effects for hits on a building and for its destruction, which depend on the material of the building.</summary>
public static class BuildingDamageEffectTypeExtension
{
    public static BuildingMaterialType GetDamageEffectType(MapElement mapElement) => BuildingData.GetOrDefault(mapElement).Damage.GetMaterial(mapElement.Level);

    public static BuildingMaterialType GetCrashEffectType(MapElement mapElement) => BuildingData.GetOrDefault(mapElement).Crash.GetMaterial(mapElement.Level);

    /// <summary>Returns the path of the effect; empty if there is none for the material.</summary>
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
