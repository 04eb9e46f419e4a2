/*
 * Keeps one home screen sprite in step with the tournament summary. Both UpdateRibbon overloads
 * hand Show to the summary cache, and Show picks a sprite or hides it. The newest component
 * registers itself in state held by the current world, through which Instance finds it.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>A ribbon on the home screen that shows news about the tournament.</summary>
public class TournamentRibbonComponent : Component
{
    [TemplateField] private SpriteWidget ribbonSprite;

    /// <summary>Null while there is no home screen.</summary>
    public static TournamentRibbonComponent? Instance
    {
        // The state may still refer to a destroyed component, which is reported as null.
        get => World.Current.State<RibbonState>().Ribbon is { } ribbon && ribbon.Exists() ? ribbon : null;
        private set => World.Current.State<RibbonState>().Ribbon = value;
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

    /// <summary>
    /// The order sets the priority: a possible attack comes before an unopened result, and that
    /// before the call to register. A player in a round who cannot attack and has seen the result
    /// gets null, hence no ribbon.
    /// </summary>
    private static string? GetSpriteName(TournamentSummaryData data)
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
        // The cache may answer after the component has been destroyed.
        if (!this.Exists())
            return;
        var spriteName = GetSpriteName(data);
        ribbonSprite.SceneObject.SetActive(spriteName != null);
        if (spriteName != null)
            ribbonSprite.SpriteName = spriteName;
    }

    private class RibbonState
    {
        public TournamentRibbonComponent? Ribbon { get; set; }
    }
}
