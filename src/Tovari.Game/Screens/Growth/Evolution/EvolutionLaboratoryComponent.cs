using Tovari.Engine;
using static Tovari.EvolutionLaboratory;

namespace Tovari;

/// <summary>
/// The view of the evolution laboratory. First, a bubble shows that cards can evolve. During an evolution, a gauge shows its progress. At the end,
/// the player taps the face of the evolved card.
/// </summary>
public class EvolutionLaboratoryComponent : MapElementHoverButtonComponent
{
    private const double CHECK_INTERVAL_SECONDS = 1;

    /// <summary>Null except on the home screen, because other modes, such as battles, don't show the laboratory's state.</summary>
    private EvolutionLaboratory? evolutionLaboratory;

    private FieldTimeGaugeUIAction? produceTimeGaugeUIAction;
    private EndEvolutionHoverButtonUIAction? hoverButton;

    /// <summary>Whether the evolving card may walk around the laboratory; null until the laboratory has reported its state.</summary>
    private bool? isUnitSummoned;

    /// <summary>Number of cards that could evolve at the last check; 0 during an evolution. The bubble is shown only if there are any.</summary>
    private int evolvableCardCount;
    private double nextCheckTime;

    /// <summary>Leads the player to a laboratory, preferably one with a finished evolution or an idle one, or to the shop if he has none.</summary>
    public static void ShowEvolutionDialog(SceneObject? sender)
    {
        var field = Player.Instance!.Field;
        var all = field.MapElements.OfType<EvolutionLaboratory>().Where(static laboratory => !laboratory.IsNotPurchased()).ToList();
        if (all.Find(static laboratory => laboratory.GetState() == EvolutionState.End) is { } ready)
            ShowEvolutionDialog(ready, sender);
        else if ((FindIdle(field) ?? all.Find(static laboratory => laboratory.IsExecuteEvolution)) is { } laboratory)
            ShowEvolutionDialog(laboratory, sender);
        else if (all.Count == 0)
        {
            new BuildingsShopUIAction<OtherBuildingShopUIView>(
                MapElementMasterGetter.Get((int)VKBuildingType.EvolutionLaboratory, field.MapElementMasterType)).Perform(sender);
            new NotificationLabelUIAction("鍛錬には、練兵所が必要です。", Color.White).Perform(sender);
        }
        else
        {
            // The laboratory is still being built. Its buttons can complete the construction.
            GUIStackableView.CloseAllWindows();
            GameEnvironment.GetFieldComponent()?.SelectBuilding(all[0], null);
        }
    }

    /// <summary>Opens the screen for the laboratory's state.</summary>
    public static void ShowEvolutionDialog(EvolutionLaboratory laboratory, SceneObject? sender)
    {
        switch (laboratory.GetState())
        {
            case EvolutionState.None:
                ShowCardBox(laboratory, sender);
                break;
            case EvolutionState.Execute:
                new EvolutionDialogUIAction(laboratory.EvolutionCard!, laboratory).Perform(sender);
                break;
            case EvolutionState.End:
                EvolutionResultUIAction.EndEvolution(laboratory, sender);
                break;
        }
    }

    public override void UpdateHoverButton()
    {
        if (evolutionLaboratory != null)
            OnChangeEvolution(evolutionLaboratory.GetState());
    }

    public override void NormalizeGroupButtons()
    {
        if (!IsGroupButtonUpToDate() && ClearAndCheckIfSelectedForGroupButton())
            OpenGroupButtons(new EvolutionLaboratoryGroupButtonUIAction(this));
    }

    protected override void InitializeBuildMode()
    {
        base.InitializeBuildMode();
        if (!Session.IsBuildMode)
            return;
        evolutionLaboratory = (EvolutionLaboratory)MapElement!;
        evolutionLaboratory.ChangeEvolutionObservers += OnChangeEvolution;
    }

    protected override void UpdateComponent()
    {
        base.UpdateComponent();
        if (evolutionLaboratory == null)
            return;
        ShowEvolutionCardGauge(evolutionLaboratory);
        CheckEvolvableCards(evolutionLaboratory);
    }

    protected override bool IsGroupButtonUpToDate() => IsGroupButtonUpToDate<EvolutionLaboratoryGroupButtonUIView>();

    /// <summary>While an evolved card is waiting, a tap on the building shows the card instead of selecting the building.</summary>
    protected override void ConfirmSelect()
    {
        if (hoverButton == null)
            base.ConfirmSelect();
        else if (TouchSystem.IsSelectionOrMoveAvailable() && IsFrontmostUnderTouch())
            ShowEndEvolutionDialog();
    }

    protected override void SetHoverView()
    {
        var action = new BuildingNotificationUIAction(this, isValueFull: false);
        action.Perform(SceneObject);
        hoverView = action.View;
        hoverView.Hide();
    }

    protected override void OnDestroy()
    {
        if (evolutionLaboratory != null)
            evolutionLaboratory.ChangeEvolutionObservers -= OnChangeEvolution;
        CloseProduceGauge();
        base.OnDestroy();
        (evolutionLaboratory, hoverButton) = (null, null);
    }

    private static void ShowCardBox(EvolutionLaboratory laboratory, SceneObject? sender)
    {
        CardBoxUIAction? box = null;
        var state = CardBoxUIAction.GetSelectEvolutionBaseCardState(Select, GetDisableLevel);
        box = new CardBoxUIAction(state, CardBoxType.Evolution);
        box.Perform(sender);

        // Returns false, so that the box stays open and the player can go back to select another card.
        bool Select(Card? card)
        {
            if (card == null || laboratory.IsExecuteEvolution)
                return false;
            // Cards that are already evolving look disabled, but can be tapped.
            if (Player.Instance!.Field.IsCardEvolving(card))
                box!.View.UpdateFooterLabel($"{card.Type.NameShort}はもう鍛錬中です。");
            else
                new EvolutionDialogUIAction(card, laboratory, box).Perform(box!.View.RootObject);
            return false;
        }

        // Cards that only look disabled can be tapped, for example to see what they lack.
        static CardBoxDisableLevel GetDisableLevel(Card? card) => card switch
        {
            null or { IsFinalEvolution: true } => CardBoxDisableLevel.Disabled,
            _ when card.CanSelectEvolution(Player.Instance!) => CardBoxDisableLevel.Enabled,
            _ => CardBoxDisableLevel.DisplayDisabled,
        };
    }

    private void OnChangeEvolution(EvolutionState state)
    {
        if (state == EvolutionState.End)
            EndEvolutionCardEvent();
        else
        {
            CloseEndEvolutionButton();
            evolvableCardCount = state == EvolutionState.None ? Player.Instance!.GetEvolvableCardCount() : 0;
            if (evolvableCardCount > 0)
                ShowHoverView();
            else
                HideHoverView();
        }

        var isRunning = state == EvolutionState.Execute;
        if (isUnitSummoned == !isRunning)
        {
            if (isRunning)
                Session.EnqueueBuildingUnits(evolutionLaboratory!, null);
            else
                Session.RemoveFromBuildModeUnitQueue(evolutionLaboratory!);
        }
        isUnitSummoned = isRunning;
    }

    /// <summary>Checks once per second whether cards can evolve, because the laboratory isn't notified of new cards, wine or materials.</summary>
    private void CheckEvolvableCards(EvolutionLaboratory laboratory)
    {
        if (Time.RealNow < nextCheckTime)
            return;
        nextCheckTime = Time.RealNow + CHECK_INTERVAL_SECONDS;
        if (laboratory.GetState() != EvolutionState.None || Player.Instance!.GetEvolvableCardCount() == evolvableCardCount)
            return;
        OnChangeEvolution(EvolutionState.None);
        // Updates the badges that show this number.
        BatchCountManager.Instance.UpdateBatchCounts(NotifyCountType.EvolutionCardCardCount, evolvableCardCount);
    }

    private void ShowEvolutionCardGauge(EvolutionLaboratory laboratory)
    {
        if (laboratory.GetState() != EvolutionState.Execute)
        {
            CloseProduceGauge();
            // No event is raised when the time of the evolution is up.
            if (laboratory.IsExecuteEvolution && hoverButton == null)
                OnChangeEvolution(EvolutionState.End);
            return;
        }
        if (produceTimeGaugeUIAction == null)
        {
            produceTimeGaugeUIAction = new FieldTimeGaugeUIAction(Transform, laboratory.EvolutionNeedTime, TimeGaugeType.UNIT_GAUGE);
            produceTimeGaugeUIAction.Perform(SceneObject);
            produceTimeGaugeUIAction.UpdateTexture(laboratory.EvolutionCard);
        }
        produceTimeGaugeUIAction.View.UpdateTime(laboratory.RemainingTime);
    }

    private void CloseProduceGauge()
    {
        produceTimeGaugeUIAction?.Close();
        produceTimeGaugeUIAction = null;
    }

    /// <summary>Shows the button with the evolved card instead of the bubble.</summary>
    private void EndEvolutionCardEvent()
    {
        if (hoverButton != null || evolutionLaboratory!.EvolutionCard?.Type.NextCardType() is not { } evolved)
            return;
        if (IsHoverButtonPerformed())
            hoverView!.Close();
        hoverButton = new EndEvolutionHoverButtonUIAction(this, new Card(0, evolved, 0, 0, null, 0), ShowEndEvolutionDialog);
        hoverButton.Perform(SceneObject);
        hoverView = hoverButton.View;
        hoverView.Hide();
        ShowHoverView();
    }

    private void CloseEndEvolutionButton()
    {
        if (hoverButton == null)
            return;
        hoverButton.Close();
        (hoverButton, hoverView) = (null, null);
    }

    private void ShowEndEvolutionDialog()
    {
        if (Session.IsBuildMode)
            EvolutionResultUIAction.EndEvolution(evolutionLaboratory!, SceneObject);
    }
}
