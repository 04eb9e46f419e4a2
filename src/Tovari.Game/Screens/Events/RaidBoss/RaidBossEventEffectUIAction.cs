using System.Collections;
using Tovari.Engine;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>The whole army storms the boss, and its spoils come to light.</summary>
public class RaidBossEventEffectUIAction : GUISharedViewAction<RaidBossEventEffectUIView>
{
    public RaidBossEventEffectUIAction(RaidBossMapResult battleResult, Action callBack) => View.Initialize(battleResult, callBack);

    protected override void OnPerform(SceneObject? sender) => View.Create();
}

public class RaidBossEventEffectUIView : GUIFullScreenStackableView
{
    private Action? callBack;

    public RaidBossEventEffectUIView() => TemplatePathList.Add(GUITemplatePaths.RAIDBOSS_EVENT_SUCCESS_EFFECT);

    public RaidBossMapResult BattleResult { get; private set; } = null!;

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

    /// <summary>The player's team runs with the army.</summary>
    public Grid? armyGrid;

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
        foreach (var card in Player.Instance!.SelectedTeam.CardList)
            UIUtils.AddCardBoxElement(armyGrid!, card);
        armyGrid!.Reposition();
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
