using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Summons the selected card where a finger touches the field: once for a tap, repeatedly while the finger stays down. Each finger has its own
/// instance. Works only during the assault, after the headquarters have got their final position. Currently summons nothing, because the card bar
/// doesn't let the player select cards during the assault.
/// </summary>
public class TouchUnitBuilder : UpdatableMonoBehaviour, ISummoner
{
    private const float SUMMON_INTERVAL = 0.2f;

    /// <summary>Set by the template for the first finger only. The instances for other fingers copy it.</summary>
    [TemplateField] private TouchGameFieldManager? touchGameFieldManager;

    private UnitBuilder? unitBuilder;
    private Field? field;
    private int touchId;
    private float buttonDownTime;
    private float lastCreateTime;
    private bool holdingDown;
    private bool addedTouchObservers;
    private bool isCreatedEnoughManaError;
    private Action? onStoppedSummoning;

    /// <summary>Whether the tutorial has disabled repeated summoning. A touch then summons immediately when it begins.</summary>
    public static bool IsHoldSummonDisabled
    {
        get => World.Current.State<TutorialState>().IsHoldSummonDisabled;
        set => World.Current.State<TutorialState>().IsHoldSummonDisabled = value;
    }

    /// <summary>Whether the player has held a finger down long enough to summon repeatedly.</summary>
    public static bool DidHoldSummon
    {
        get => World.Current.State<TutorialState>().DidHoldSummon;
        set => World.Current.State<TutorialState>().DidHoldSummon = value;
    }

    /// <summary>Whether this instance's finger is held down and summons units.</summary>
    public bool IsActive { get; private set; }

    /// <summary>Whether the headquarters have been placed and can't be moved any more.</summary>
    private bool IsHQPositionFinal => this.field!.IsHQPurchased(false);

    /// <param name="baseBuilder">The instance for the first finger.</param>
    public void Initialize(int touchId, TouchUnitBuilder baseBuilder)
    {
        (this.touchId, touchGameFieldManager) = (touchId, baseBuilder.touchGameFieldManager);
        unitBuilder = SceneObject.GetComponent<UnitBuilder>();
    }

    public void OnFieldCreated(Field field)
    {
        this.field = field;
        field.HQPlacedObservers += OnPlacedHQ;
    }

    public override void FastUpdate()
    {
        if (!holdingDown)
            return;
        var (now, holdStart) = (Time.Now, buttonDownTime + CameraSwipe.LongTapTime);
        if (now < holdStart || now < lastCreateTime + SUMMON_INTERVAL)
            return;
        if (GameEnvironment.IsPinchingOrSwiping() || !TouchSystem.IsDown(touchId))
        {
            holdingDown = IsActive = false;
            return;
        }
        if (!TouchSystem.IsFieldTouchInside(touchId) || TouchSystem.GetSafeTouchFromId(touchId).phase == TouchPhase.Canceled)
            return;
        CheckMana();
        // Without a selected card nothing is summoned, and the resting finger may still scroll the map.
        IsActive = BattleElementComponent.SelectedElement is Card;
        unitBuilder!.CreateNewUnitEvent(TouchSystem.GetFieldTouchPos(touchId));
        // The interval counts from the moment at which the tap became a hold, not from the frame that detected it.
        if (now - Time.Delta < holdStart)
        {
            lastCreateTime = holdStart;
            return;
        }
        DidHoldSummon = true;
        lastCreateTime += SUMMON_INTERVAL;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        IsActive = false;
        if (field != null)
            field.HQPlacedObservers -= OnPlacedHQ;
        if (!addedTouchObservers || !touchGameFieldManager.Exists())
            return;
        touchGameFieldManager.RemoveBeginTouchObservers(OnBeginTouch, touchId);
        touchGameFieldManager.RemoveEndTouchObservers(OnEndTouch, touchId);
    }

    private void OnPlacedHQ(MapElement camp)
    {
        field!.HQPlacedObservers -= OnPlacedHQ;
        if (GameEnvironment.GetGameLogicComponent()!.IsReplayMode)
            return;
        addedTouchObservers = true;
        touchGameFieldManager!.AddBeginTouchObservers(OnBeginTouch, touchId);
        touchGameFieldManager.AddEndTouchObservers(OnEndTouch, touchId);
    }

    private void OnBeginTouch(TouchWrapper touch)
    {
        if (!IsHQPositionFinal || TouchSystem.IsTouchOutsideLimit(touchId) || GameEnvironment.IsPinchingOrSwiping() || !TouchSystem.IsFieldTouchInside(touchId))
            return;
        holdingDown = true;
        buttonDownTime = lastCreateTime = Time.Now;
        if (IsHoldSummonDisabled)
            OnEndTouch(touch);
    }

    private void OnEndTouch(TouchWrapper touch)
    {
        if (!IsHQPositionFinal)
            return;
        var pos = TouchSystem.GetFieldTouchPos(touchId);
        CheckAndShowError(pos);
        if (holdingDown && buttonDownTime == lastCreateTime)
        {
            unitBuilder!.CreateNewUnitEvent(pos);
            TouchSystem.Invalidate(touchId);
        }
        if (holdingDown && GameEnvironment.GetCurrentPlayer()!.TutorialData.IsNotOver)
            field!.Scheduler!.AddTask(0, onStoppedSummoning ??= TutorialScenes.OnStoppedSummoning, 1);
        isCreatedEnoughManaError = holdingDown = IsActive = false;
    }

    private void CheckAndShowError(VectorFixedPoint2 pos)
    {
        if (BattleElementComponent.SelectedElement is not Card)
            return;
        if (!TouchSystem.IsFieldTouchInside(touchId))
            ShowWarning("CANNOT_SPAWN_OUTSIDE_FIELD");
        else if (field!.IsPlaceable(pos.x.ToInt(), pos.y.ToInt()))
            CheckMana();
        else
            ShowWarning("CANNOT_SPAWN_NEAR_BUILDING");
    }

    /// <summary>Notifies the player, once per touch, if the card's platoon has already been deployed.</summary>
    private void CheckMana()
    {
        if (BattleElementComponent.SelectedElement is not Card card)
            return;
        var isUsedUp = !field!.BattlePlayer!.CanSummon(card);
        if (isUsedUp && !isCreatedEnoughManaError)
            ShowWarning("INSUFFICIENT_MANA");
        isCreatedEnoughManaError = isUsedUp;
    }

    private void ShowWarning(string key) => new NotificationLabelUIAction(UIStrings.Get(key), UIUtils.WARNING_COLOR).Perform(SceneObject);

    private class TutorialState
    {
        public bool IsHoldSummonDisabled { get; set; }

        public bool DidHoldSummon { get; set; }
    }
}
