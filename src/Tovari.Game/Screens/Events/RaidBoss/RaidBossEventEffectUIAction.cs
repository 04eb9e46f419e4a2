using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>Shows the final attack on the boss, and then the rewards.</summary>
public class RaidBossEventEffectUIAction : GUISharedViewAction<RaidBossEventEffectUIView>
{
    /// <param name="others">The other players who fought on the map.</param>
    public RaidBossEventEffectUIAction(RaidBossMapResult battleResult, IReadOnlyList<RaidBossEventRankingUserData> others, Action callBack)
    {
        View.OtherParticipants = others;
        View.Initialize(battleResult, callBack);
    }
}

public class RaidBossEventEffectUIView : GUIFullScreenStackableView
{
    private Action? callBack;

    public RaidBossEventEffectUIView() => TemplatePathList.Add(GUITemplatePaths.RAIDBOSS_EVENT_SUCCESS_EFFECT);

    public RaidBossMapResult BattleResult { get; private set; } = null!;

    public IReadOnlyList<RaidBossEventRankingUserData> OtherParticipants { get; set; } = [];

    /// <param name="callBack">Called once, after the rewards or when the view is closed.</param>
    public void Initialize(RaidBossMapResult battleResult, Action callBack) => (BattleResult, this.callBack) = (battleResult, callBack);

    /// <summary>
    /// Runs the callback, which replaces all screens behind the loading screen. This view stays open until then. Otherwise, the old map would appear
    /// again for a moment.
    /// </summary>
    public void OpenNextScreen()
    {
        var open = callBack;
        callBack = null;
        open?.Invoke();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        RootObject!.GetComponentInChildren<RaidBossEventEffectUIViewComponent>()!.Initialize(this);
        RefreshCaches();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        OpenNextScreen();
    }
}
