using Tovari.Engine;

namespace Tovari;

/// <summary>A ribbon on the home screen that shows news about the tournament.</summary>
public class TournamentRibbonComponent : Component
{
    [TemplateField] private SpriteWidget ribbonSprite;

    /// <summary>Null while there is no home screen.</summary>
    public static TournamentRibbonComponent? Instance
    {
        get => World.Current.State<Lasting>().Ribbon is { } ribbon && ribbon.Exists() ? ribbon : null;
        private set => World.Current.State<Lasting>().Ribbon = value;
    }

    public void UpdateRibbon()
    {
        // The tournament requires a server and a certain castle level.
        if (GameEnvironment.GetGameLogicComponent()?.UseNetwork() == true && Player.Instance?.Field.Castle is { IsReleasedLeague: true })
            TournamentSummaryDataCache.Instance.UpdateToExecute(Show);
    }

    public void UpdateRibbon(TournamentSummaryData data) => TournamentSummaryDataCache.Instance.UpdateToExecute(data, Show);

    protected override void OnCreate() => Instance = this;

    protected override void OnEnable() => UpdateRibbon();

    private static string? GetNews(TournamentSummaryData data)
    {
        if (!data.IsNotifyTown)
            return null;
        if (data is { HasRound: true, CanAttack: true })
            return "league_ribbon_open";
        if (data.HasResultPopup && !TournamentSummaryDataCache.Instance.IsOpenedResultPop)
            return "league_ribbon_result";
        return data is { HasRound: false, IsEntry: false } ? "league_ribbon_entry" : null;
    }

    private void Show(TournamentSummaryData data)
    {
        if (!this.Exists())
            return;
        var news = GetNews(data);
        ribbonSprite.SceneObject.SetActive(news != null);
        if (news != null)
            ribbonSprite.SpriteName = news;
    }

    private class Lasting
    {
        public TournamentRibbonComponent? Ribbon { get; set; }
    }
}
