using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// The view of a building that produces a resource. A bubble appears when there is enough to collect. A click on the building then collects the stock
/// instead of selecting the building.
/// </summary>
public class ResourceProductionComponent : MapElementHoverButtonComponent, IStockView
{
    /// <summary>The bubble appears at the latest when the stock exceeds this share of the capacity.</summary>
    private const float MaxStockShareWithoutBubble = 0.2f;

    /// <summary>
    /// Production time after which the bubble appears at the latest, in minutes per level of the building. Short for new players, and longer in large
    /// towns, which would otherwise be full of bubbles.
    /// </summary>
    private const float BubbleMinutesPerLevel = 5;

    private const float BoostEffectFadeSeconds = 2;

    /// <summary>Height of the boost gauge above the ground. Lower than the bubble, which often appears during a boost.</summary>
    private const float BoostGaugeHeight = 6;

    private const string BoostEffectFolder = "Effects/Building/BOOST/";

    private CollectResourcesHoverButtonUIAction? hoverButtonUIAction;
    private ResourceProduceBuilding? resourceProduceBuilding;

    /// <summary>The player's amount of the produced resource, not the stock of this building.</summary>
    private BaseResource? baseResource;

    private SceneObject? boostEffect;
    private bool isDestroyingBoostEffect;
    private FieldTimeGaugeUIAction? boostTimeGaugeUIAction;

    /// <summary>Whether the bubble is hidden because the player has tried to collect with full storages.</summary>
    private bool canNotCollect;

    private CollectEffectComponent? collectEffectComponent;
    private Action<BaseResource>? valueChangeAction;
    private bool init;

    private bool baseResourceIsMax => baseResource != null && baseResource.IsMax();

    /// <summary>The buttons of this building; null while they aren't displayed or the player can only look at the base.</summary>
    private ResourceProductionGroupButtonUIView? Buttons
        => GroupButtonView is ResourceProductionGroupButtonUIView { IsCreated: true } row && !Session.IsAccessLimited ? row : null;

    /// <summary>
    /// Sets the handler that updates the building's picture when the stock changes. Must be called before <see cref="InitializeBuildMode"/>.
    /// </summary>
    public void SetValueChangeAction(Action<BaseResource> action)
    {
        if (init)
            throw new InvalidOperationException("InitializeBuildMode が呼ばれる前に呼ぶこと");
        valueChangeAction = action;
    }

    public void CollectResource()
    {
        if (GameEnvironment.GetGameLogicComponent() is not { IsBuildMode: true } session || resourceProduceBuilding == null || baseResource == null)
            return;
        if (baseResourceIsMax)
        {
            new NotificationLabelUIAction(NameUtils.GetDisplayName(baseResource.Type) + " が一杯で回収できません。", UIUtils.WARNING_COLOR).Perform();
            canNotCollect = true;
            HideHoverView();
            return;
        }
        var command = new CollectCommand { Building = resourceProduceBuilding };
        session.ExecutePlayerCommand(command);
        if (baseResource.Type == ResourceType.Wheat)
            NewOpenedStageNews.Instance.CheckSingleStagePopupAndImmediateExecution();
        if (command.OutAmount == 0)
        {
            DebugLog.LogWarning("回収可能な資源がありません。");
            HideHoverView();
            return;
        }
        var position = FieldComponent!.GetWorldPositionFromFixedPointPosition(resourceProduceBuilding.GetBottomRightPosition());
        CollectResourceLabelUIAction.CreateLabel(position, command.OutAmount, baseResource.Type, true);
        CollectedPictureComponent.ShowFromField(TransCache.Position, baseResource.Type, (float)command.OutAmount / resourceProduceBuilding.StoreLimit);
        ChangeCollectResourceButtonState(resourceProduceBuilding.StoredResource);
        SoundManager.PlayBuildingSE(resourceProduceBuilding, BuildingSEType.Get);
    }

    /// <summary>Offers a boost, or shows which level the building needs for it.</summary>
    /// <param name="all">Whether to boost all producers of the same type that can be boosted.</param>
    public void Boost(bool all)
    {
        var required = resourceProduceBuilding!.GetBoostRequiredLevel();
        if (resourceProduceBuilding.Level + 1 >= required)
            new BoostUIAction(resourceProduceBuilding, all).Perform(SceneObject);
        else
            MessageBoxUIAction.CreatePopup("生産量上昇", UIStrings.Get("PLEASE_UPGRADE_TO_LEVEL", required));
    }

    /// <summary>Called when the tutorial explains how to collect resources. Earlier in the tutorial, the player can't collect the stock.</summary>
    public void ActivateInTutorial()
    {
        if (!init)
            InitializeBuildMode();
    }

    public override void ShowHoverView()
    {
        if (canNotCollect)
        {
            HideHoverView();
            return;
        }
        base.ShowHoverView();
        if (baseResource != null)
            CheckResourceAmount(baseResource);
    }

    public override void NormalizeGroupButtons()
    {
        resourceProduceBuilding ??= MapElement as ResourceProduceBuilding;
        if (resourceProduceBuilding == null || IsGroupButtonUpToDate() || !ClearAndCheckIfSelectedForGroupButton())
            return;
        var action = new ResourceProductionGroupButtonUIAction(this);
        action.ClickGroupCollectButton += _ => CollectResource();
        action.ClickGroupBoostButton += (_, all) => Boost(all);
        OpenGroupButtons(action);
        ChangeCollectResourceButtonState(resourceProduceBuilding.StoredResource);
    }

    protected override void InitializeBuildMode()
    {
        base.InitializeBuildMode();
        resourceProduceBuilding ??= MapElement as ResourceProduceBuilding;
        if (resourceProduceBuilding is not { } producer)
            return;
        baseResource = producer.Field.User!.Resources.GetResourceByType(producer.ResType)!;
        producer.AddUpdateResourceObservers(OnValueChangeStoredResource);
        OnValueChangeStoredResource(producer.StoredResource);
        baseResource.AddValueChangeObserver(CheckResourceAmount);
        collectEffectComponent = GetCollectEffectObject().GetComponent<CollectEffectComponent>();
        producer.CollectObservers += StartEffect;
        producer.BoostStartObservers += OnBoostStart;
        if (valueChangeAction != null)
        {
            valueChangeAction(producer.StoredResource);
            producer.AddUpdateResourceObservers(valueChangeAction);
        }
        if (producer.IsBoosted)
            StartCoroutine(CreateBoostEffects(false));
        init = true;
    }

    /// <summary>Collects the stock before the upgrade, which would discard it.</summary>
    protected override void StartUpgradeAction()
    {
        base.StartUpgradeAction();
        CollectResource();
    }

    protected override void ConfirmSelect()
    {
        if (!IsHoverButtonPerformed() || isHidden)
            base.ConfirmSelect();
        else if (TouchSystem.IsSelectionOrMoveAvailable() && IsFrontmostUnderTouch())
            CollectResource();
    }

    protected override void UpdateForBuildMode()
    {
        base.UpdateForBuildMode();
        if (boostEffect.Exists() && resourceProduceBuilding is { IsBoosted: false })
            OnBoostEnd();
    }

    protected override void UpdateBuildingUI()
    {
        base.UpdateBuildingUI();
        // Checked continuously, because the buttons also depend on boosts of other buildings.
        UpdateBoostButtonState();
        if (resourceProduceBuilding is { IsBoosted: true } producer)
            UpdateBoostTimeGauge(producer.GetBoostDurationTime(), producer.GetBoostRemainingTime());
    }

    protected override bool IsGroupButtonUpToDate() => IsGroupButtonUpToDate<ResourceProductionGroupButtonUIView>();

    protected override void SetHoverView()
    {
        hoverButtonUIAction = new CollectResourcesHoverButtonUIAction(this);
        hoverButtonUIAction.ClickHoverButton += _ => CollectResource();
        hoverButtonUIAction.Perform(SceneObject);
        hoverView = hoverButtonUIAction.View;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (resourceProduceBuilding is not { } producer)
            return;
        baseResource?.RemoveValueChangeObserver(CheckResourceAmount);
        producer.RemoveUpdateResourceObservers(OnValueChangeStoredResource);
        if (valueChangeAction != null)
            producer.RemoveUpdateResourceObservers(valueChangeAction);
        producer.CollectObservers -= StartEffect;
        producer.BoostStartObservers -= OnBoostStart;
        hoverButtonUIAction = null;
        CloseBoostTimeGauge();
    }

    private SceneObject GetCollectEffectObject()
        => Resources2.LoadAndInstantiatePrefab(ProducerAppearance.Get(resourceProduceBuilding!.ResType).CollectEffect, Transform);

    private void OnValueChangeStoredResource(BaseResource res)
    {
        if (!baseResourceIsMax)
            canNotCollect = false;
        ChangeCollectResourceButtonState(res);
        var (producer, minutes) = (resourceProduceBuilding!, BubbleMinutesPerLevel * (resourceProduceBuilding!.Level + 1));
        if (res.Amount > MathF.Min(res.MaxAmount * MaxStockShareWithoutBubble, producer.ResourcePerHour * minutes / 60))
            ShowHoverView();
        else
            HideHoverView();
    }

    private void CheckResourceAmount(BaseResource res)
    {
        if (hoverView != null)
            hoverButtonUIAction?.ChangeSprite(baseResourceIsMax);
    }

    private void StartEffect(int resAmount)
    {
        if (!collectEffectComponent.Exists())
            return;
        collectEffectComponent.StopEffect();
        collectEffectComponent.StartEffect((float)resAmount / resourceProduceBuilding!.StoredResource.MaxAmount);
        BuildingEffectCreater.CreateCollectedResourceEffect(this, resourceProduceBuilding.ResType);
    }

    private void ChangeCollectResourceButtonState(BaseResource res) => Buttons?.SetCollectResourceButtonState(res.Amount >= 1 && !baseResourceIsMax);

    private void UpdateBoostButtonState() => Buttons?.SetBoostButtonsState(
        // Also enabled if the building's level is too low: a click then shows the required level.
        !resourceProduceBuilding!.IsBoosted,
        ResourceProductionGroupButtonUIAction.CanBoostAll(resourceProduceBuilding));

    /// <param name="completeTime">Total duration of the boost.</param>
    private void UpdateBoostTimeGauge(TimeSpan completeTime, TimeSpan remainingTime)
    {
        if (boostTimeGaugeUIAction == null)
        {
            boostTimeGaugeUIAction = new FieldTimeGaugeUIAction(Transform, completeTime, TimeGaugeType.TIME_AND_GAUGE);
            boostTimeGaugeUIAction.View.Height = BoostGaugeHeight;
            boostTimeGaugeUIAction.Perform(SceneObject);
        }
        if (boostTimeGaugeUIAction.View.IsCreated)
            boostTimeGaugeUIAction.View.UpdateTime(remainingTime);
    }

    private void CloseBoostTimeGauge()
    {
        boostTimeGaugeUIAction?.Close();
        boostTimeGaugeUIAction = null;
    }

    private void OnBoostStart() => StartCoroutine(CreateBoostEffects(true));

    private void OnBoostEnd()
    {
        if (isDestroyingBoostEffect)
            return;
        isDestroyingBoostEffect = true;
        StartCoroutine(DestroyBoostEffect());
        CloseBoostTimeGauge();
    }

    /// <param name="execute">Whether the boost has just begun, which is shown by a flash.</param>
    private IEnumerator CreateBoostEffects(bool execute)
    {
        var isSmall = resourceProduceBuilding!.ResType == ResourceType.Gold;
        if (execute)
        {
            var flash = FXPool.GetInstance(BoostEffectFolder + (isSmall ? "Boost_Flash_Small" : "BOOST_Flash"), ClipWrap.Once, Transform, true);
            yield return new WaitSeconds(flash.GetComponentInChildren<ParticleEmitter>()?.Duration ?? 0);
            FXPool.ReleaseInstance(flash);
        }
        boostEffect = FXPool.GetInstance(BoostEffectFolder + (isSmall ? "BOOST_Small" : "BOOST"), ClipWrap.Loop, Transform, false);
        // DestroyBoostEffect may have stopped the emission of a reused effect.
        foreach (var system in boostEffect.GetComponentsInChildren<ParticleEmitter>())
            (system.PlayOnEnable, system.Emitting) = (true, true);
    }

    private IEnumerator DestroyBoostEffect()
    {
        foreach (var system in boostEffect!.GetComponentsInChildren<ParticleEmitter>())
            system.Emitting = false;
        yield return new WaitSeconds(BoostEffectFadeSeconds);
        if (boostEffect.Exists())
            FXPool.ReleaseInstance(boostEffect);
        boostEffect = null;
        isDestroyingBoostEffect = false;
    }
}
