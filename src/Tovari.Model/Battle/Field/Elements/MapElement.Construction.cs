namespace Tovari;

/// <summary>
/// Building, upgrading and finishing, all in command time. An upgrade ends with a new element in this one's place. An
/// obstacle is cleared like a building is built.
/// </summary>
public abstract partial class MapElement
{
    private BuildingState buildingState;
    private DateTime buildStartTime;

    // The same instant by the device's clock.
    private DateTime buildStartTimeForKPI;

    /// <summary>The time is up: the element waits for its finished form.</summary>
    private event Action? finishUpgradeObservers;

    /// <inheritdoc cref="finishUpgradeObservers"/>
    public event Action? FinishUpgradeObservers
    {
        add => finishUpgradeObservers += value;
        remove => finishUpgradeObservers -= value;
    }

    /// <summary>What building this level takes.</summary>
    public TimeSpan BuildDurationSpan { get; set; }

    public bool IsEndUpgrade { get; set; }

    /// <summary>The view must build itself anew, because the construction was cancelled.</summary>
    public bool ToBeRecreated { get; private set; }

    public bool IsRecreationCancel { get; private set; }

    public DateTime BuildStartTime => buildStartTime;

    public DateTime BuildCompleteTime => buildStartTime + GetCompleteSpan();

    public DateTime BuildCompleteTimeForKPI => buildStartTimeForKPI + GetCompleteSpan();

    public BuildingState GetBuildingState() => buildingState;

    public bool IsCompleted() => buildingState == BuildingState.Normal;

    /// <summary>The first level stands.</summary>
    public bool IsCreated() => buildingState is BuildingState.Normal or BuildingState.Upgrading;

    public bool IsUpgrading() => buildingState == BuildingState.Upgrading;

    public bool IsUnderConstructioning() => buildingState == BuildingState.UnderConstruction;

    /// <summary>Also true for obstacles that nobody clears.</summary>
    public bool IsNotPurchased() => buildingState is BuildingState.NotYetPurchased or BuildingState.Obstacle;

    public bool RequiresPurchase() => buildingState == BuildingState.NotYetPurchased;

    /// <summary>Put down from the shop and not bought yet. No server knows of it, and it can be taken back without a trace.</summary>
    public bool IsInHand() => RequiresPurchase() && MapType != MapType.HQ;

    public void ForceNormalState() => ForceChangeState(BuildingState.Normal);

    public void SetBuildingStateNormal() => ForceChangeState(BuildingState.Normal);

    public void ForceChangeState(BuildingState state) => buildingState = state;

    /// <summary>What the present state takes in all.</summary>
    public TimeSpan GetCompleteSpan() => buildingState switch
    {
        BuildingState.NotYetPurchased or BuildingState.UnderConstruction or BuildingState.Obstacle => BuildDurationSpan,
        BuildingState.Normal => TimeSpan.Zero,
        // A level that was withdrawn meanwhile has nothing to wait for.
        BuildingState.Upgrading => GetUpgradeMaster() is { } next ? MapElementExtensions.GetTotalBuildTime(next) : TimeSpan.Zero,
        _ => throw new InvalidOperationException("GetCompleteSpan: " + buildingState),
    };

    public virtual void StartUpgrade()
    {
        buildingState = BuildingState.Upgrading;
        StartBuildTime();
    }

    /// <summary>Whether the element is finished or its time is up. Notices the latter, and sends the builders home.</summary>
    public bool CheckCompletion()
    {
        if (buildingState == BuildingState.Normal || IsEndUpgrade)
            return true;
        if (IsNotPurchased() || BuildCompleteTime > TimeService.CommandTime)
            return false;

        IsEndUpgrade = true;
        if (MapType == MapType.HQ)
        {
            Field.ExecuteHQPlacedObservers(this);
            return true;
        }
        ReturnBuilders();
        finishUpgradeObservers?.Invoke();
        return true;
    }

    /// <summary>Replaces the element by its finished form and returns that.</summary>
    public MapElement CompleteUpgrade(Player player)
    {
        var id = buildingState == BuildingState.Upgrading ? GetUpgradeId() : masterId;
        // Looked up first: the old element must not go if there is no new one.
        if (!MapElementMasterGetter.Exists(id, MapElementMasterType))
        {
            LogService.LogError(
                $"User {Field.User} attempted to upgrade {masterId} at {mapPosition}, and could not create the new element");
            throw new VokCommonException("アップグレードする施設が存在しません！");
        }

        var field = Field;
        Destroy();
        var element = InstantiateFromMaster(field, id, mapPosition, false, false, false, false)!;
        element.InitializeCommonContext();
        element.InheritExceptMaster(this);
        element.InitializeFromCompleteUpgrade(this);
        element.Move(GetLeftTopPosition());
        element.OnUpgrade(this);

        if (element is DefenceBuilding)
        {
            field.User!.QuestData.Update(
                QuestConditionType.DefenceBuildingLevel, QuestConditionUtils.GetDefenceBuildingLevel(element.Level));
        }
        player.QuestData.Update(QuestConditionType.MapTypeLevel, QuestConditionUtils.GetMapTypeLevel(element.MapType, element.Level));
        return element;
    }

    /// <summary>Asks the view to take the construction back.</summary>
    public void CancelBuild()
    {
        if (buildingState != BuildingState.Normal)
            ToBeRecreated = IsRecreationCancel = true;
    }

    public TimeSpan GetRemainingBuildTime()
    {
        if (IsNotPurchased())
            return GetCompleteSpan();
        var left = BuildCompleteTime - TimeService.CommandTime;
        return left > TimeSpan.Zero ? left : TimeSpan.Zero;
    }

    /// <summary>In gems.</summary>
    public int GetInstantCompletionCost()
    {
        if (buildingState == BuildingState.Normal)
            return 0;
        return ConversionUtils.TimeToGems((int)(GetRemainingBuildTime().Ticks / TimeSpan.TicksPerSecond) + 1);
    }

    public bool ConfirmInstantlyComplete() => false;

    public void InstantlyComplete(bool checkCompletion)
    {
        buildStartTime = TimeService.CommandTime - GetCompleteSpan();
        if (checkCompletion)
            CheckCompletion();
    }

    public void ShortcutBuildingTime(TimeSpan shortcutTimeSpan, bool checkCompletion)
    {
        buildStartTime -= shortcutTimeSpan;
        if (checkCompletion && BuildCompleteTime <= TimeService.CommandTime)
            CheckCompletion();
    }

    /// <inheritdoc cref="Player.ForgetFuture"/>
    public virtual void ForgetFuture(DateTime now)
    {
        if (buildStartTime > now)
            SetBuildStartTime(now);
    }

    /// <summary>Runs on the new element.</summary>
    public virtual void OnUpgrade(MapElement oldElement)
    {
        ReturnBuilders();
        IsEndUpgrade = ToBeRecreated = IsRecreationCancel = false;
        buildingState = BuildingState.Normal;
        BuildAlertId = 0;
    }

    internal void SetBuildStartTime(DateTime time) => (buildStartTime, buildStartTimeForKPI) = (time, TimeService.ConvertFromUtc(time));

    /// <summary>Takes over the progress of the element that this one replaces.</summary>
    protected virtual void InitializeFromCompleteUpgrade(MapElement father)
    {
    }

    private void StartBuildTime() => SetBuildStartTime(TimeService.CommandTime);
}
