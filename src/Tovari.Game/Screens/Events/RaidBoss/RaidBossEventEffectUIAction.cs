using System.Collections;
using Tovari.Engine;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>The whole army storms the boss, and its spoils come to light.</summary>
public class RaidBossEventEffectUIAction : GUISharedViewAction<RaidBossEventEffectUIView>
{
    /// <param name="others">Who fought on the map beside the player.</param>
    public RaidBossEventEffectUIAction(RaidBossMapResult battleResult, IReadOnlyList<RaidBossEventRankingUserData> others, Action callBack)
    {
        View.Others = others;
        View.Initialize(battleResult, callBack);
    }

    protected override void OnPerform(SceneObject? sender) => View.Create();
}

public class RaidBossEventEffectUIView : GUIFullScreenStackableView
{
    private Action? callBack;

    public RaidBossEventEffectUIView() => TemplatePathList.Add(GUITemplatePaths.RAIDBOSS_EVENT_SUCCESS_EFFECT);

    public RaidBossMapResult BattleResult { get; private set; } = null!;

    public IReadOnlyList<RaidBossEventRankingUserData> Others { get; set; } = [];

    /// <inheritdoc cref="RaidBossEventPlanFlagUIView.Initialize"/>
    public void Initialize(RaidBossMapResult battleResult, Action callBack) => (BattleResult, this.callBack) = (battleResult, callBack);

    protected override void OnCreated()
    {
        base.OnCreated();
        RootObject!.GetComponentInChildren<RaidBossEventEffectUIViewComponent>()!.Initialize(this);
        RefreshCaches();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        var then = callBack;
        callBack = null;
        then?.Invoke();
    }
}

/// <summary>What the animation calls, and what taps do to it.</summary>
public class RaidBossEventEffectUIViewComponent : Component, IMissionClearEventHandler
{
    private State state;
    private RaidBossEventEffectUIView view = null!;

    public Animator? animator;
    public VKUIBaseButtonComponent? touchButton;

    public RaidArmyComponent? army;

    public RaidBossEventMapResultUIViewComponent? raidBossEventMapResultUIViewComponent;

    private enum State
    {
        Start,
        BattleResult,
        End,
    }

    public void Initialize(RaidBossEventEffectUIView view)
    {
        this.view = view;
        touchButton!.ClickEvent += _ => ClickEvent();
        army!.Initialize([.. Player.Instance!.SelectedTeam.CardList.Select(static card => card.Type)], view.Others);
        raidBossEventMapResultUIViewComponent!.Initialize(view.BattleResult);
    }

    public void StartRewardAnimation()
    {
        state = State.BattleResult;
        StartCoroutine(Reveal());
    }

    public void StartBattleResult()
    {
    }

    public void OnStateMachineExit()
    {
        if (GUIStackableView.ViewStack.Contains(view))
            view.Back();
    }

    public void StartFight() => army!.Fight();

    public void StartCheering() => army!.Cheer();

    public void PlaySE_Flash01() => SoundManager.PlayCommonSE(SEClips.RaidEventClear_Flash01);

    public void PlaySE_Rush() => SoundManager.PlayCommonSE(SEClips.RaidEventClear_Rush);

    public void PlaySE_Voice() => SoundManager.PlayCommonSE(SEClips.RaidEventClear_Voice);

    public void PlaySE_Flash02() => SoundManager.PlayCommonSE(SEClips.RaidEventClear_Flash02);

    public void PlaySE_Jingle() => SoundManager.PlayCommonSE(SEClips.RaidEventClear_Jingle);

    private void ClickEvent()
    {
        if (state == State.BattleResult)
        {
            raidBossEventMapResultUIViewComponent!.Skip();
            state = State.End;
        }
        else
        {
            animator!.SetBool("Transition", true);
        }
    }

    private IEnumerator Reveal()
    {
        yield return raidBossEventMapResultUIViewComponent!.MonitorGetRewardCoroutine();
        state = State.End;
    }
}
