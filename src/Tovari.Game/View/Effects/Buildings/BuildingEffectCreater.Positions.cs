namespace Tovari;

/// <summary>Loads the positions of effects on buildings.</summary>
public partial class BuildingEffectCreater
{
    public enum BuildingFXPositionType : byte
    {
        Muzzle,
        Smoke,
        Fire,
        Decoration,
        Shell,
    }

    /// <summary>The settings that were already loaded, by name; null for names without settings.</summary>
    private readonly Dictionary<string, Position?> buildingFXPositions = [];

    private readonly Dictionary<string, MultiPositionScale?> buildingFXMultiScalePositions = [];

    public PositionInfo GetBuildingEffectPosition(MapElement elem, BuildingFXPositionType type) => GetBuildingEffectPosition(elem, type, elem.Level);

    /// <param name="direction">The index in the settings: a level or, for some weapons, the number of a direction.</param>
    public PositionInfo GetBuildingEffectPosition(MapElement elem, BuildingFXPositionType type, int direction)
    {
        var settings = Load(buildingFXPositions, GetKey(elem, type), type);
        if (settings != null && direction < settings.positions.Length)
            return settings.positions[direction];
        LogService.LogWarning($"Unknown building effect position. key:{GetKey(elem, type)} type:{type}");
        return new PositionInfo();
    }

    public PositionScaleInfo[] GetBuildingEffectMultiScalePosition(MapElement elem, BuildingFXPositionType type) =>
        Load(buildingFXMultiScalePositions, elem.GetPrefabBaseName() + type, type)?.positions[elem.GetModelLevel() - 1].infos ?? [];

    /// <summary>Returns the name of the settings. For the muzzle of archer towers (<see cref="Cannon"/>), it contains the level.</summary>
    private static string GetKey(MapElement elem, BuildingFXPositionType type) => elem.MapType == MapType.Cannon && type == BuildingFXPositionType.Muzzle
        ? $"{elem.GetPrefabBaseName()}{elem.Level + 1:00}{type}"
        : elem.GetPrefabBaseName() + type;

    private static T? Load<T>(Dictionary<string, T?> cache, string key, BuildingFXPositionType type) where T : class
    {
        if (!cache.TryGetValue(key, out var settings))
            cache[key] = settings = Resources2.Load<T>($"Effects/BuildingEffectSettings/{type}/{key}EffectPosition.asset", allowNull: true);
        return settings;
    }
}
