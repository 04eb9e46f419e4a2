using Tovari.Engine;

namespace Tovari;

/// <summary>The material of a building. Determines its dust, splinters and sounds.</summary>
public enum BuildingMaterialType
{
    NORMAL,

    /// <summary>A material without effects and sounds.</summary>
    NONE,
    STONE,
    WOOD,
    STONE_AND_WOOD,
}

/// <summary>The effects of one kind of building in battle. Each kind has its own file in "FieldElements/Looks".</summary>
[TemplateRecord]
public class BuildingData
{
    private static readonly BuildingData Default = new();

    /// <summary>The material that is shown when the building is destroyed.</summary>
    public MaterialByLevel Crash { get; set; } = new([]);

    /// <summary>The material that is shown when the building is hit.</summary>
    public MaterialByLevel Damage { get; set; } = new([]);

    /// <summary>The template of the fire on the building.</summary>
    public string Fire { get; set; } = FXPrefabPaths.FIRE_BUILDING;

    /// <summary>The template of an effect that is always visible on the building; empty for none.</summary>
    public string Ornament { get; set; } = "";

    /// <summary>Templates that are loaded before a battle, in addition to those of the shots.</summary>
    public string[] Effects { get; set; } = [];

    /// <summary>Number of shots that can be visible at the same time; 0 if the building doesn't shoot.</summary>
    public int Shells { get; set; }

    /// <summary>Number of smoke clouds at the barrel that can be visible at the same time; 0 for weapons without smoke.</summary>
    public int Smoke { get; set; }

    /// <summary>Number of impacts that can be visible at the same time; 0 for shots without an impact effect.</summary>
    public int Explosions { get; set; }

    /// <summary>Whether shots are rotated in the direction of their flight, as arrows are.</summary>
    public bool TurnsInFlight { get; set; }

    /// <summary>Whether the barrel is drawn above objects that stand in front of the tower.</summary>
    public bool HasBarrelOnTop { get; set; }

    /// <summary>Whether shots leave smoke where they hit, as fire does.</summary>
    public bool LeavesSmoke { get; set; }

    /// <summary>Returns the settings of a kind of building; null if it has no file.</summary>
    public static BuildingData? Get(VKBuildingType type)
    {
        var cache = World.Current.State<LoadedData>().ByType;
        if (!cache.TryGetValue(type, out var data))
            cache.Add(type, data = Resources2.Load<BuildingData>($"FieldElements/Looks/{type}.asset", allowNull: true));
        return data;
    }

    /// <summary>Returns the settings of the element. Kinds without a file, such as trees and statues, have default values.</summary>
    public static BuildingData GetOrDefault(MapElement element) => Get(element.BuildingType) ?? Default;

    private class LoadedData
    {
        public Dictionary<VKBuildingType, BuildingData?> ByType { get; } = [];
    }
}

/// <summary>The materials of a building, each with the lowest level that has it, written as "WOOD 2:STONE_AND_WOOD 7:STONE".</summary>
public sealed class MaterialByLevel((int Level, BuildingMaterialType Material)[] steps)
{
    public static MaterialByLevel Parse(string text) => new(text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(ParseStep).ToArray());

    public BuildingMaterialType GetMaterial(int level) => Array.FindLast(steps, step => step.Level <= level).Material;

    private static (int, BuildingMaterialType) ParseStep(string text)
    {
        var parts = text.Split(':');
        var level = 0;
        return (parts.Length == 1 || parts.Length == 2 && int.TryParse(parts[0], out level)) && Enum.TryParse<BuildingMaterialType>(parts[^1], out var material)
            ? (level, material)
            : throw new FormatException($"\"{text}\" isn't a material. Write STONE, or 7:STONE to use it from level 7 on");
    }
}
