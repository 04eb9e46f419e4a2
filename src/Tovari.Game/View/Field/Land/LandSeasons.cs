using Tovari.Engine;

namespace Tovari;

/// <summary>Colours the land for the season in which a chapter of the main story is played.</summary>
public sealed class LandSeasons : Component
{
    [TemplateField] private LandSeason[] seasons = [];

    protected override void OnStart()
    {
        if (GameLogicComponent.Instance is not { IsSinglePlayer: true, TargetUser: var stage }
            || SinglePlayerData.GetCampaignByStageId(stage)?.ChapterId is not { } chapter
            || Array.Find(seasons, season => season.Chapter == chapter) is not { } now)
            return;
        foreach (var patch in SceneObject.GetComponentsInChildren<LandPatch>())
        {
            // Grass, but neither water nor earth nor snow.
            if (patch.Color is var color && color.G > color.R && color.R > color.B + 0.1f)
                patch.Color = Color.Lerp(color, now.Grass, now.Change).WithAlpha(color.A);
        }
        foreach (var plants in SceneObject.GetComponentsInChildren<LandPlants>())
            plants.Color = now.Leaves;
    }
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
}
