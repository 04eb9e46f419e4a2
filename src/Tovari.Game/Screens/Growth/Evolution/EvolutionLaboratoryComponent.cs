using Tovari.Engine;
using static Tovari.EvolutionLaboratory;

namespace Tovari;

/// <summary>
/// The evolution laboratory on the home field: a bubble offers its work, then a gauge shows the card that evolves, and at last
/// the card's new face waits to be tapped.
/// </summary>
public class EvolutionLaboratoryComponent : MapElementHoverButtonComponent
{
    private const double SECONDS_BETWEEN_LOOKS = 1;

    /// <summary>Null until its state is followed, which is so in the player's own base only.</summary>
    private EvolutionLaboratory? evolutionLaboratory;

    private FieldTimeGaugeUIAction? produceTimeGaugeUIAction;
    private EndEvolutionHoverButtonUIAction? hoverButton;

    /// <summary>Whether the card strolls outside; null until the laboratory has told its state for the first time.</summary>
    private bool? isUnitSummoned;

    /// <summary>How many cards can be trained now. The bubble invites only when there are some.</summary>
    private int workCount;
    private double nextLook;

    /// <summary>From menus: to the laboratory that has most to offer, or to where one can be had.</summary>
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
            // It is still being built; its buttons can end that.
            GUIStackableView.CloseAllWindows();
            GameEnvironment.GetFieldComponent()?.SelectBuilding(all[0], null);
        }
    }

    /// <summary>Opens what fits the laboratory's state.</summary>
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
        LookForWork(evolutionLaboratory);
    }

    protected override bool IsGroupButtonUpToDate() => IsGroupButtonUpToDate<EvolutionLaboratoryGroupButtonUIView>();

    /// <summary>Who touches the building while the card waits means the card.</summary>
    protected override void ConfirmSelect()
    {
        if (hoverButton == null)
            base.ConfirmSelect();
        else if (TouchSystem.IsSelectionOrMoveAvailable() && IsTouched())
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
        var state = CardBoxUIAction.GetSelectEvolutionBaseCardState(Select, DisableCheck);
        box = new CardBoxUIAction(state, CardBoxType.Evolution);
        box.Perform(sender);

        // The box stays below, so that the player can go back and choose another card.
        bool Select(Card? card)
        {
            if (card == null || laboratory.IsExecuteEvolution)
                return false;
            // He is grey like those who lack something, but has no dialog here.
            if (Player.Instance!.Field.IsCardEvolving(card))
                box!.View.UpdateFooterLabel($"{card.Type.NameShort}はもう鍛錬中です。");
            else
                new EvolutionDialogUIAction(card, laboratory, box).Perform(box!.View.RootObject);
            return false;
        }

        // Grey cards can be tapped too: their dialog tells what they lack.
        static CardBoxDisableLevel DisableCheck(Card? card) => card switch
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
            // The card may have been called from a window.
            CloseEndEvolutionButton();
            workCount = state == EvolutionState.None ? Player.Instance!.GetEvolvableCardCount() : 0;
            if (workCount > 0)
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

    /// <summary>Cards, wine and treasures come at any time, and nobody tells the laboratory.</summary>
    private void LookForWork(EvolutionLaboratory laboratory)
    {
        if (Time.RealNow < nextLook)
            return;
        nextLook = Time.RealNow + SECONDS_BETWEEN_LOOKS;
        if (laboratory.GetState() != EvolutionState.None || Player.Instance!.GetEvolvableCardCount() == workCount)
            return;
        OnChangeEvolution(EvolutionState.None);
        // The way through the menu of cards leads here, too.
        BatchCountManager.Instance.UpdateBatchCounts(NotifyCountType.EvolutionCardCardCount, workCount);
    }

    private void ShowEvolutionCardGauge(EvolutionLaboratory laboratory)
    {
        if (laboratory.GetState() != EvolutionState.Execute)
        {
            // Nobody else tells that the time is up.
            if (CloseProduceGauge() && laboratory.IsExecuteEvolution)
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

    private bool CloseProduceGauge()
    {
        if (produceTimeGaugeUIAction == null)
            return false;
        produceTimeGaugeUIAction.Close();
        produceTimeGaugeUIAction = null;
        return true;
    }

    /// <summary>Takes the place of the bubble.</summary>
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
