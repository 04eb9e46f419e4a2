using Tovari.Engine;

namespace Tovari;

/// <summary>Makes the land that of the chapter of the main story which is played: its season, and what lies around the field.</summary>
public sealed class LandSeasons : Component
{
    [TemplateField] private LandSeason[] seasons = [];

    /// <summary>What pictures of the field are drawn with, and what takes its place under snow.</summary>
    [TemplateField] private Material? plain, snow;

    /// <summary>Null outside the main story, where it is always summer.</summary>
    private LandSeason? now;

    /// <summary>Lets snow lie on roofs and gardens. What has no picture for it is white where it was green.</summary>
    public void Dress(IEnumerable<SpriteRenderer> pictures)
    {
        if (now is not { IsSnowy: true })
            return;
        foreach (var picture in pictures)
        {
            if (picture.Material == plain)
                picture.Material = snow;
            if (picture.Sprite?.Name is { } name && FindWinter(name) is { } winter)
                picture.Sprite = winter;
        }
    }

    /// <summary>The session draws the town's ground, and outlives the land: each land tells it anew.</summary>
    public void Dress(PlaceTileRenderer ground)
    {
        if ((now is { IsSnowy: true } ? snow : plain) is { } material)
            ground.Material = material;
    }

    /// <summary>Each chapter of the story has its own; all other fields lie in the usual one.</summary>
    public void Choose(int? stage)
    {
        if (stage is { } id && SinglePlayerData.GetCampaignByStageId(id)?.ChapterId is { } chapter)
            now = Array.Find(seasons, season => season.Chapter == chapter);
    }

    protected override void OnStart()
    {
        if (now == null)
            return;
        Array.ForEach(now.Hides, static it => it.SetActive(false));
        Array.ForEach(now.Shows, static it => it.SetActive(true));
        foreach (var patch in SceneObject.GetComponentsInChildren<LandPatch>())
            patch.Color = GetPaint(now, patch.Color);
        foreach (var plants in SceneObject.GetComponentsInChildren<LandPlants>())
        {
            plants.Pictures = [.. plants.Pictures.Select(picture => GetPicture(now, picture)).OfType<Sprite>()];
            plants.Color = now.Leaves;
            if (now.IsSnowy)
                plants.Material = snow;
        }
        var things = SceneObject.GetComponentsInChildren<SpriteRenderer>();
        foreach (var thing in things)
            thing.Sprite = GetPicture(now, thing.Sprite);
        Dress(things);
    }

    /// <summary>Pieces of a wall lie together, and find each other there when a neighbour falls.</summary>
    private static Sprite? FindWinter(string name)
        => Resources2.Load<Sprite>($"FieldElements/Winter/{(name.StartsWith("Wall_", StringComparison.Ordinal) ? "Wall" : name)}:{name}", allowNull: true);

    private static Color GetPaint(LandSeason now, Color color)
    {
        if (Array.Find(now.Paints, paint => paint.From == color) is { } other)
            return other.To;
        // Grass, but neither water nor earth nor snow.
        return color.G > color.R && color.R > color.B + 0.1f ? Color.Lerp(color, now.Grass, now.Change).WithAlpha(color.A) : color;
    }

    private static Sprite? GetPicture(LandSeason now, Sprite? picture)
        => Array.Find(now.Plants, plant => plant.From == picture) is { } other ? other.To : picture;
}

[TemplateRecord]
public sealed class LandSeason
{
    public int Chapter { get; set; }

    public Color Grass { get; set; }

    /// <summary>How much of the grass has that colour, 0 to 1.</summary>
    public float Change { get; set; }

    /// <summary>Tints all that grows; "808080" leaves it as it is.</summary>
    public Color Leaves { get; set; } = Color.Neutral;

    /// <summary>Whether snow lies on all that is green, in the town as well.</summary>
    public bool IsSnowy { get; set; }

    /// <summary>Areas that change their colour in another way than grass.</summary>
    public LandPaint[] Paints { get; set; } = [];

    public LandPlant[] Plants { get; set; } = [];

    /// <summary>What only this chapter's land has.</summary>
    public SceneObject[] Shows { get; set; } = [];

    public SceneObject[] Hides { get; set; } = [];
}

[TemplateRecord]
public sealed class LandPaint
{
    public Color From { get; set; }

    public Color To { get; set; }
}

/// <summary>A picture that grows in another's place, or nothing.</summary>
[TemplateRecord]
public sealed class LandPlant
{
    public Sprite? From { get; set; }

    public Sprite? To { get; set; }
}
