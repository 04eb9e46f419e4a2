using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Opens the window of a barrack or an ambush, in which the player selects its card and, for a barrack, the time at which the units appear.
/// </summary>
public class BarrackUIAction : GUISharedViewAction<BarrackUIView>
{
    /// <summary>Seconds between two steps while a time button is held.</summary>
    private const float HOLD_TIME_CHANGE_INTERVAL = 0.1f;

    /// <summary>Replaced after an upgrade, which creates a new object for the building.</summary>
    private IBarrack barrack;
    private Coroutine? holdCoroutine;
    private bool isShowUnitPotential = true;
    private bool isDisplayBranchDescription;

    public BarrackUIAction(IBarrack barrack)
    {
        this.barrack = barrack;
        View.IBarrack = barrack;
        AddTimeButton("TimeUpButton", Barrack.TOVARI_TIME_INTERVAL, Barrack.ATTACK_START_TIME_LIMIT);
        AddTimeButton("TimeDownButton", -Barrack.TOVARI_TIME_INTERVAL, Barrack.ATTACK_START_TIME_MINIMUM);
        OnClick("NextBarrackButton", () => SwitchBarrack(1));
        OnClick("PrevBarrackButton", () => SwitchBarrack(-1));
        OnClick("UnitChangeButton", SelectCard);
        OnClick("ChangeStatusButton", () =>
        {
            isShowUnitPotential = !isShowUnitPotential;
            View.UpdateProperties(View.GetStatusGUIViewInfo(isShowUnitPotential));
            ShowBranchDescription(false);
        });
        OnClick("DisplayBranchDescriptionButton", () => ShowBranchDescription(!isDisplayBranchDescription));
        OnClick("HideBranchDescription", () => ShowBranchDescription(false));
    }

    private MapElement Element => (MapElement)barrack;

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.DestroyedObservers += LeaveBarrack;
        Element.FinishUpgradeObservers += OnFinishedUpgrade;
    }

    /// <summary>Adds a button that changes the time at which the units appear.</summary>
    /// <param name="step">Change per click, in seconds. Repeated while the button is held.</param>
    /// <param name="bound">The earliest or latest possible time, in seconds.</param>
    private void AddTimeButton(string name, int step, int bound) => Properties.Add(new GUIControllerInfo
    {
        Name = name,
        EnabledSE = false,
        MouseDownEvent = static _ => SoundManager.PlayCommonSE(SEClips.BarrackChangeTouch),
        ClickEvent = _ => View.AttackStartTime += step,
        HoldEvent = button =>
        {
            StopHold();
            holdCoroutine = GameLogicComponent.StartCoroutine(Repeat(button, step, bound));
        },
        MouseUpEvent = _ =>
        {
            StopHold();
            ShowBranchDescription(false);
        },
    });

    private IEnumerator Repeat(VKUIElementComponent button, int step, int bound)
    {
        while (button.Exists() && View.AttackStartTime != bound)
        {
            SoundManager.PlayCommonSE(SEClips.BarrackChangeHold);
            View.AttackStartTime += step;
            yield return new WaitSeconds(HOLD_TIME_CHANGE_INTERVAL);
        }
    }

    private void StopHold()
    {
        GameLogicComponent.StopCoroutine(holdCoroutine);
        holdCoroutine = null;
    }

    /// <summary>Switches to the building's new object. It already exists, because MapElementComponent handles the event first.</summary>
    private void OnFinishedUpgrade()
    {
        if (barrack.Field.GetMapElement(Element.MapPosition) is not IBarrack finished)
            return;
        Show(finished);
    }

    private void Show(IBarrack next)
    {
        View.IBarrack = barrack = next;
        (isShowUnitPotential, isDisplayBranchDescription) = (true, false);
        if (View.Visible)
            View.UpdateView();
    }

    private void LeaveBarrack()
    {
        Element.FinishUpgradeObservers -= OnFinishedUpgrade;
        StopHold();
        SaveAttackStartTime();
    }

    /// <summary>Saves the time, which until now has changed only in the window.</summary>
    private void SaveAttackStartTime()
    {
        if (barrack is Barrack && View.AttackStartTime != barrack.AttackStartTime)
            GameLogicComponent.ExecutePlayerCommandIfAllowed(barrack.CreateChangeTimeCommand(View.AttackStartTime));
    }

    private void SwitchBarrack(int step)
    {
        var all = barrack.AllBarracks.ToList();
        var other = all[(all.IndexOf(barrack) + step + all.Count) % all.Count];
        if (other == barrack)
            return;
        LeaveBarrack();
        View.AttackStartTime = other.AttackStartTime;
        Show(other);
        Element.FinishUpgradeObservers += OnFinishedUpgrade;
        VKUIElementComponentNGUI.ForgetClickedPanel();
    }

    private void SelectCard()
    {
        // When the window reappears, it shows its initial page again, whether a card has been selected or not.
        (isShowUnitPotential, isDisplayBranchDescription) = (true, false);
        // Saves the time now, because the player can start a battle from the card box, in a card's side story. This window may then close too late to
        // save the time.
        SaveAttackStartTime();
        var state = CardBoxUIAction.GetBarrackCardState(SetCard, GetDisableLevel, barrack);
        state.OnCreateUIView = ShowUnitCosts;
        new CardBoxUIAction(state, CardBoxType.Barrack).Perform(View.RootObject);

        CardBoxDisableLevel GetDisableLevel(Card? card)
            => card == null || barrack.CanChangeCard(card) ? CardBoxDisableLevel.Enabled : CardBoxDisableLevel.Disabled;

        bool SetCard(Card? card)
        {
            GameLogicComponent.ExecutePlayerCommand(barrack.CreateChangeCardCommand(card?.Id ?? -1));
            return true;
        }
    }

    /// <summary>Shows the cost per unit on the cards, because it determines how many units fit into the building.</summary>
    private void ShowUnitCosts(GUIView view)
    {
        var box = (CardBoxUIView)view;
        box.IsUnitManaSort = true;
        box.DefaultLabelFunc = box.Sorter!.SortByManaLabel;
        box.UpdateFooterLabel(
            UIStrings.Get("LONGPRESS_DETAILS_INSTRUCTIONS") + View.WindowTitle + UIStrings.Get("LONGPRESS_DETAILS_INSTRUCTIONS_BARRACK"));
    }

    private void ShowBranchDescription(bool isShown)
    {
        isDisplayBranchDescription = isShown;
        View.UpdateProperties([Visible("BranchDescriptionSprites", isShown && barrack.HasCard)]);
    }
}
