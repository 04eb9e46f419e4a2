using Tovari.Engine;

namespace Tovari;

/// <summary>What a building is made of, for dust, splinters and their sound.</summary>
public enum BuildingMaterialType
{
    NORMAL,

    /// <summary>Nothing is seen or heard.</summary>
    NONE,
    STONE,
    WOOD,
    STONE_AND_WOOD,
}

/// <summary>How a kind of building looks in battle. Each has its file in "FieldElements/Looks".</summary>
[TemplateRecord]
public class BuildingData
{
    private static readonly BuildingData Plain = new();

    /// <summary>What is seen when it falls.</summary>
    public MaterialByLevel Crash { get; set; } = new([]);

    /// <summary>What is seen when it is hit.</summary>
    public MaterialByLevel Damage { get; set; } = new([]);

    /// <summary>The template of its flames.</summary>
    public string Fire { get; set; } = FXPrefabPaths.FIRE_BUILDING;

    /// <summary>Copies of this template stand on it all the time, where its settings of effects place them.</summary>
    public string Ornament { get; set; } = "";

    /// <summary>Templates that are laid ready before a battle, besides those of its shots.</summary>
    public string[] Effects { get; set; } = [];

    /// <summary>Shots that can be seen in the air at once. None for what doesn't shoot.</summary>
    public int Shells { get; set; }

    /// <summary>Clouds at the barrel that can be seen at once. Arrows make no smoke.</summary>
    public int Smoke { get; set; }

    /// <summary>Landings that can be seen at once. Plain arrows only stick.</summary>
    public int Explosions { get; set; }

    /// <summary>Its shots point where they fly, as arrows do.</summary>
    public bool TurnsInFlight { get; set; }

    /// <summary>The barrel reaches over what stands before the tower.</summary>
    public bool HasBarrelOnTop { get; set; }

    /// <summary>Fire leaves smoke where it hits.</summary>
    public bool LeavesSmoke { get; set; }

    /// <summary>Null for what is no building.</summary>
    public static BuildingData? Get(VKBuildingType type)
    {
        var known = World.Current.State<Known>().ByType;
        if (!known.TryGetValue(type, out var data))
            known.Add(type, data = Resources2.Load<BuildingData>($"FieldElements/Looks/{type}.asset", allowNull: true));
        return data;
    }

    /// <summary>Trees and statues have nothing of their own.</summary>
    public static BuildingData Of(MapElement element) => Get(element.BuildingType) ?? Plain;

    private class Known
    {
        public Dictionary<VKBuildingType, BuildingData?> ByType { get; } = [];
    }
}

/// <summary>Materials and the levels from which they count, written "WOOD 2:STONE_AND_WOOD 7:STONE".</summary>
public sealed class MaterialByLevel((int Level, BuildingMaterialType Material)[] steps)
{
    public static MaterialByLevel Parse(string text) => new(text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(ParseStep).ToArray());

    public BuildingMaterialType At(int level) => Array.FindLast(steps, step => step.Level <= level).Material;

    private static (int, BuildingMaterialType) ParseStep(string text)
    {
        var parts = text.Split(':');
        var level = 0;
        return (parts.Length == 1 || parts.Length == 2 && int.TryParse(parts[0], out level)) && Enum.TryParse<BuildingMaterialType>(parts[^1], out var material)
            ? (level, material)
            : throw new FormatException($"\"{text}\" is no material; write STONE, or 7:STONE from level 7 on");
    }
}
