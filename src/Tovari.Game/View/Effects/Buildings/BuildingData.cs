using Tovari.Engine;

namespace Tovari;

/// <summary>The material of a building. Determines its dust, splinters and sounds.</summary>
public enum BuildingMaterialType
{
    NORMAL,

    /// <summary>
    /// No effect. If <see cref="BuildingData.Crash"/> has this value, the destruction has no sound either. If <see cref="BuildingData.Damage"/> has
    /// it, hits by units have the sound of the material in <see cref="BuildingData.Crash"/>.
    /// </summary>
    NONE,
    STONE,
    WOOD,
    STONE_AND_WOOD,
}

/// <summary>
/// The effects and sounds of one kind of building. Each kind except decorations and obstacles has its own file in "FieldElements/Looks".
/// </summary>
[TemplateRecord]
public class BuildingData
{
    private static readonly BuildingData Default = new();

    /// <summary>The material that determines the dust and the sound when the building is destroyed.</summary>
    public MaterialByLevel Crash { get; set; } = new([]);

    /// <summary>The material that determines the splinters and the sound when a unit hits the building.</summary>
    public MaterialByLevel Damage { get; set; } = new([]);

    /// <summary>The template of the fire on the building.</summary>
    public string Fire { get; set; } = FXPrefabPaths.FIRE_BUILDING;

    /// <summary>The template of a permanent effect on the building; empty for none.</summary>
    public string Ornament { get; set; } = "";

    /// <summary>Further templates that are loaded before a battle, such as the effects of a trap.</summary>
    public string[] Effects { get; set; } = [];

    /// <summary>Number of projectiles that are created in advance for each building.</summary>
    public int Shells { get; set; }

    /// <summary>Number of smoke clouds at the barrel that are created in advance for each building; 0 for weapons without smoke.</summary>
    public int Smoke { get; set; }

    /// <summary>Number of <see cref="FXPrefabPaths.FIRE_EXPLOSION"/> effects created in advance per building; 0 for weapons without them.</summary>
    public int Explosions { get; set; }

    /// <summary>Whether shots are rotated in the direction of their flight, as arrows are.</summary>
    public bool TurnsInFlight { get; set; }

    /// <summary>Whether the barrel is drawn above objects that stand in front of the tower.</summary>
    public bool HasBarrelOnTop { get; set; }

    /// <summary>Whether hits by the building leave smoke, as fire does.</summary>
    public bool LeavesSmoke { get; set; }

    /// <summary>Returns the settings of a kind of building; null if it has no file.</summary>
    public static BuildingData? Get(VKBuildingType type)
    {
        var cache = World.Current.State<LoadedData>().ByType;
        if (!cache.TryGetValue(type, out var data))
            cache.Add(type, data = Resources2.Load<BuildingData>($"FieldElements/Looks/{type}.asset", allowNull: true));
        return data;
    }

    /// <summary>Returns the settings of the element. Decorations and obstacles, which have no file, have default values.</summary>
    public static BuildingData GetOrDefault(MapElement element) => Get(element.BuildingType) ?? Default;

    private class LoadedData
    {
        public Dictionary<VKBuildingType, BuildingData?> ByType { get; } = [];
    }
}

/// <summary>
/// The materials of a building by level, starting at level 0. "WOOD 2:STONE_AND_WOOD 7:STONE" means wood at levels 0 and 1, stone and wood from level
/// 2 on, and only stone from level 7 on.
/// </summary>
public sealed class MaterialByLevel((int Level, BuildingMaterialType Material)[] steps)
{
    public static MaterialByLevel Parse(string text) => new(text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(ParseStep).ToArray());

    /// <summary>Returns the material at this level; <c>NORMAL</c> if the first entry is for a higher level or if there are no entries.</summary>
    public BuildingMaterialType GetMaterial(int level) => Array.FindLast(steps, step => step.Level <= level).Material;

    private static (int, BuildingMaterialType) ParseStep(string text)
    {
        var parts = text.Split(':');
        var level = 0;
        return (parts.Length == 1 || parts.Length == 2 && int.TryParse(parts[0], out level)) && Enum.TryParse<BuildingMaterialType>(parts[^1], out var material)
            ? (level, material)
            : throw new FormatException($"\"{text}\" isn't a material. Write a name such as STONE, or 7:STONE to use this material from level 7 on. Levels start at 0.");
    }
}
