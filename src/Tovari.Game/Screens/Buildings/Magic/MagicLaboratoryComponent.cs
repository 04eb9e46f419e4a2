/*
 * Keeps the display above the laboratory in step with its production. UpdateBuildingUI looks at
 * the producer on each call: it creates the gauge when work starts, moves it on, and closes it
 * when work ends, which brings the bubble back. Changes to the spells reach the bubble, and the
 * gauge while it exists, through ChangeSpellObservers. InitializeBuildMode must have set the
 * laboratory before any of this has an effect.
 */
namespace Tovari;

/// <summary>
/// The view of the spell laboratory. Above it, a gauge shows the spell in production, or a bubble says that the laboratory is idle or full.
/// </summary>
public class MagicLaboratoryComponent : MapElementHoverButtonComponent
{
    /// <summary>
    /// Not null exactly while RefreshProduceGauge is subscribed; creating and closing the gauge
    /// change both together.
    /// </summary>
    private FieldTimeGaugeUIAction? produceGaugeUIAction;
    /// <summary>
    /// Null before InitializeBuildMode and after OnDestroy; UpdateBuildingUI does nothing then.
    /// </summary>
    private MagicLaboratory? magicLaboratory;

    private TimedMagicProducer Producer => magicLaboratory!.TimedMagicProducer;

    /// <summary>
    /// Also true if there is no gauge at all, because the pattern doesn't match null.
    /// </summary>
    private bool IsDisplayableHoverView => produceGaugeUIAction is not { View.Visible: true };

    public override void UpdateHoverButton()
    {
        if (!IsDisplayableHoverView)
            return;
        // Creates the bubble again, because it looks different when the laboratory is full.
        if (IsHoverButtonPerformed())
            hoverView!.Close();
        hoverView = null;
        ShowHoverView();
    }

    public override void NormalizeGroupButtons()
    {
        if (!IsGroupButtonUpToDate() && ClearAndCheckIfSelectedForGroupButton())
            OpenGroupButtons(new MagicLaboratoryGroupButtonUIAction(this));
    }

    protected override void InitializeBuildMode()
    {
        base.InitializeBuildMode();
        magicLaboratory = (MagicLaboratory)MapElement!;
        magicLaboratory.ChangeSpellObservers += UpdateHoverButton;
    }

    protected override void UpdateBuildingUI()
    {
        base.UpdateBuildingUI();
        if (magicLaboratory == null)
            return;
        if (!Producer.IsWorking)
        {
            CloseProduceGauge(false);
            return;
        }
        // Must come before the time update, which relies on an existing gauge.
        CreateProduceGauge();
        produceGaugeUIAction!.View.UpdateTime(Producer.CurrentTime);
    }

    protected override bool IsGroupButtonUpToDate() => IsGroupButtonUpToDate<BuildingGroupButtonUIView>();

    protected override void SetHoverView()
    {
        var action = new BuildingNotificationUIAction(this, magicLaboratory is { IsFull: true });
        action.Perform(SceneObject);
        hoverView = action.View;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (magicLaboratory == null)
            return;
        // Needs magicLaboratory to unsubscribe, so it runs before the field is cleared.
        CloseProduceGauge(true);
        magicLaboratory.ChangeSpellObservers -= UpdateHoverButton;
        magicLaboratory = null;
    }

    private void CreateProduceGauge()
    {
        // UpdateBuildingUI calls this repeatedly during production; only the first call creates a
        // gauge and subscribes.
        if (produceGaugeUIAction != null)
            return;
        produceGaugeUIAction = new FieldTimeGaugeUIAction(Transform, Producer.Current!.SpellType.CreateTime, TimeGaugeType.UNIT_GAUGE);
        produceGaugeUIAction.Perform(SceneObject);
        magicLaboratory!.ChangeSpellObservers += RefreshProduceGauge;
        HideHoverView();
    }

    private void RefreshProduceGauge()
    {
        // With no current spell there is nothing to show; the next UpdateBuildingUI closes the
        // gauge once the producer has stopped.
        if (Producer.Current?.SpellType is not { } type)
            return;
        produceGaugeUIAction!.View.UpdateCompleteTime(type.CreateTime);
        produceGaugeUIAction.View.SetTexturePath(type);
    }

    private void CloseProduceGauge(bool isDestroy)
    {
        if (produceGaugeUIAction == null)
            return;
        magicLaboratory!.ChangeSpellObservers -= RefreshProduceGauge;
        produceGaugeUIAction.Close();
        produceGaugeUIAction = null;
        // Comes after the field is cleared, because UpdateHoverButton shows no bubble while a
        // gauge is visible. During destruction no new bubble is wanted.
        if (!isDestroy)
            UpdateHoverButton();
    }
}
