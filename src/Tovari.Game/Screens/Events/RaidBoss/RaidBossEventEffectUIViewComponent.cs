/*
 * Connects the animation of the final attack with the army, the sounds and the reward display.
 * Initialize must run first, as it supplies the view, the soldiers and the result. A tap normally
 * moves the animation on, but while state is BattleResult it reveals the remaining rewards
 * instead. When the state machine exits, the view opens the next screen.
 */
using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>Handles the events of the animation for the final attack, and the player's taps.</summary>
public class RaidBossEventEffectUIViewComponent : Component, IMissionClearEventHandler
{
    private State state;
    private RaidBossEventEffectUIView view = null!;

    [TemplateField] private Animator animator;
    [TemplateField] private VKUIBaseButtonComponent touchButton;
    [TemplateField] private RaidArmyComponent army;
    [TemplateField] private RaidBossEventMapResultUIViewComponent raidBossEventMapResultUIViewComponent;

    private enum State
    {
        Start,

        /// <summary>The rewards are being revealed. A tap reveals all of them.</summary>
        BattleResult,
        End,
    }

    public void Initialize(RaidBossEventEffectUIView view)
    {
        this.view = view;
        touchButton.ClickEvent += _ => ClickEvent();
        army.Initialize([.. Player.Instance!.SelectedTeam.CardList.Select(static card => card.Type)], view.OtherParticipants);
        raidBossEventMapResultUIViewComponent.Initialize(view.BattleResult);
    }

    public void StartRewardAnimation()
    {
        // Set before the coroutine starts, because the coroutine finishes by setting End, which
        // must not be overwritten.
        state = State.BattleResult;
        StartCoroutine(ShowRewards());
    }

    public void StartBattleResult()
    {
        // Does nothing, because the animation calls StartRewardAnimation later.
    }

    public void OnStateMachineExit()
    {
        // A view that has left the stack has nothing more to open here, since its OnDestroyed also
        // runs the callback.
        if (GUIStackableView.ViewStack.Contains(view))
            view.OpenNextScreen();
    }

    public void StartFight() => army.Fight();

    public void StartCheering() => army.Cheer();

    public void PlaySE_Flash01() => SoundManager.PlayCommonSE(SEClips.RaidEventClear_Flash01);

    public void PlaySE_Rush() => SoundManager.PlayCommonSE(SEClips.RaidEventClear_Rush);

    public void PlaySE_Voice() => SoundManager.PlayCommonSE(SEClips.RaidEventClear_Voice);

    public void PlaySE_Flash02() => SoundManager.PlayCommonSE(SEClips.RaidEventClear_Flash02);

    public void PlaySE_Jingle() => SoundManager.PlayCommonSE(SEClips.RaidEventClear_Jingle);

    private void ClickEvent()
    {
        if (state == State.BattleResult)
        {
            raidBossEventMapResultUIViewComponent.Skip();
            // Makes the next tap move the animation on instead of skipping again.
            state = State.End;
        }
        else
        {
            // MissionClearStateMachine resets this parameter whenever a state is entered, so a tap
            // doesn't carry over into later states.
            animator.SetBool("Transition", true);
        }
    }

    private IEnumerator ShowRewards()
    {
        yield return raidBossEventMapResultUIViewComponent.MonitorGetRewardCoroutine();
        // Also reached without a tap, once the rewards have been revealed at their normal pace.
        state = State.End;
    }
}
