using Tovari.Engine;

namespace Tovari;

/// <summary>During a stage of the main story, adapts the scenery to the season and the place of the stage's chapter.</summary>
public sealed class LandSeasons : Component
{
    [TemplateField] private LandSeason[] seasons = [];

    /// <summary>The usual material for pictures on the field, and its replacement in a snowy season.</summary>
    [TemplateField] private Material? plain, snow;

    /// <summary>The material for plants, which tints only their green parts.</summary>
    [TemplateField] private Material? foliage;

    /// <summary>The changes for the current stage; null to leave the land as it is in the template.</summary>
    private LandSeason? current;

    /// <summary>
    /// In a snowy season, replaces the pictures with their winter versions if there are any, and the usual material with one that covers green areas
    /// with snow.
    /// </summary>
    public void ApplySeason(IEnumerable<SpriteRenderer> pictures)
    {
        if (current is not { IsSnowy: true })
            return;
        foreach (var picture in pictures)
        {
            if (picture.Material == plain)
                picture.Material = snow;
            if (picture.Sprite?.Name is { } name && FindWinterPicture(name) is { } winter)
                picture.Sprite = winter;
        }
    }

    /// <summary>
    /// Sets the material of the ground tiles. Also restores the usual one, because the session uses the same renderer for several fields.
    /// </summary>
    public void ApplySeason(PlaceTileRenderer ground)
    {
        if ((current is { IsSnowy: true } ? snow : plain) is { } material)
            ground.Material = material;
    }

    /// <param name="stage">Id of the current story stage. For null or a stage outside the main story, the land doesn't change.</param>
    public void SelectSeason(int? stage)
    {
        if (stage is { } id && SinglePlayerData.GetCampaignByStageId(id)?.ChapterId is { } chapter)
            current = Array.Find(seasons, season => season.Chapter == chapter);
    }

    protected override void OnStart()
    {
        if (current == null)
            return;
        Array.ForEach(current.Hides, static it => it.SetActive(false));
        Array.ForEach(current.Shows, static it => it.SetActive(true));
        foreach (var patch in SceneObject.GetComponentsInChildren<LandPatch>())
            patch.Color = GetSeasonColor(current, patch.Color);
        foreach (var plants in SceneObject.GetComponentsInChildren<LandPlants>())
        {
            plants.Pictures = [.. plants.Pictures.Select(picture => GetSeasonPicture(current, picture)).OfType<Sprite>()];
            plants.Color = current.Leaves;
            plants.Material = current.IsSnowy ? snow : foliage;
        }
        var renderers = SceneObject.GetComponentsInChildren<SpriteRenderer>();
        foreach (var renderer in renderers)
            renderer.Sprite = GetSeasonPicture(current, renderer.Sprite);
        ApplySeason(renderers);
    }

    /// <summary>
    /// Returns the winter version of a picture; null if there is none. The winter versions of walls share an atlas, where a wall finds its new
    /// picture when an adjacent wall is destroyed.
    /// </summary>
    private static Sprite? FindWinterPicture(string name)
        => Resources2.Load<Sprite>($"FieldElements/Winter/{(name.StartsWith("Wall_", StringComparison.Ordinal) ? "Wall" : name)}:{name}", allowNull: true);

    private static Color GetSeasonColor(LandSeason current, Color color)
    {
        if (Array.Find(current.Paints, paint => paint.From == color) is { } other)
            return other.To;
        // Changes the colour of grass, but not of water, earth or snow.
        return color.G > color.R && color.R > color.B + 0.1f ? Color.Lerp(color, current.Grass, current.Change).WithAlpha(color.A) : color;
    }

    private static Sprite? GetSeasonPicture(LandSeason current, Sprite? picture)
        => Array.Find(current.Plants, plant => plant.From == picture) is { } other ? other.To : picture;
}

[TemplateRecord]
public sealed class LandSeason
{
    public int Chapter { get; set; }

    public Color Grass { get; set; }

    /// <summary>How strongly green areas take on the colour <see cref="Grass"/>, 0 to 1.</summary>
    public float Change { get; set; }

    /// <summary>Tint of the leaves of all <see cref="LandPlants"/>; "808080" has no effect.</summary>
    public Color Leaves { get; set; } = Color.Neutral;

    /// <summary>Whether snow covers green areas of pictures, and buildings have their winter pictures.</summary>
    public bool IsSnowy { get; set; }

    /// <summary>Replacements for single colours. They take precedence over <see cref="Grass"/>.</summary>
    public LandPaint[] Paints { get; set; } = [];

    /// <summary>Replacements for single pictures, not only of plants.</summary>
    public LandPlant[] Plants { get; set; } = [];

    /// <summary>Objects that are visible only in this chapter.</summary>
    public SceneObject[] Shows { get; set; } = [];

    public SceneObject[] Hides { get; set; } = [];
}

[TemplateRecord]
public sealed class LandPaint
{
    public Color From { get; set; }

    public Color To { get; set; }
}

/// <summary>Replaces a picture, for example of a plant or a house, or removes it if <see cref="To"/> is null.</summary>
[TemplateRecord]
public sealed class LandPlant
{
    public Sprite? From { get; set; }

    public Sprite? To { get; set; }
}
