namespace Tovari;

/// <summary>
/// Construction and upgrades, timed by <see cref="TimeService.CommandTime"/>. When one is finished, <see cref="CompleteUpgrade"/> replaces the
/// element by a new one. The clearing of obstacles is timed in the same way.
/// </summary>
public abstract partial class MapElement
{
    private BuildingState buildingState;
    private DateTime buildStartTime;

    // When the construction, upgrade or clearing was started, in local time.
    private DateTime buildStartTimeForKPI;

    /// <summary>
    /// Raised when the time of a construction, upgrade or clearing is up. <see cref="CompleteUpgrade"/> still has to replace the element.
    /// </summary>
    private event Action? finishUpgradeObservers;

    /// <inheritdoc cref="finishUpgradeObservers"/>
    public event Action? FinishUpgradeObservers
    {
        add => finishUpgradeObservers += value;
        remove => finishUpgradeObservers -= value;
    }

    /// <summary>Time that it takes to build this level or to clear this obstacle.</summary>
    public TimeSpan BuildDurationSpan { get; set; }

    /// <summary>Whether <see cref="CheckCompletion"/> has found that the time of the construction, upgrade or clearing is up.</summary>
    public bool IsEndUpgrade { get; set; }

    /// <summary>Whether the view must cancel the placement, construction or upgrade in its next frame.</summary>
    public bool ToBeRecreated { get; private set; }

    /// <summary>Always equal to <see cref="ToBeRecreated"/>.</summary>
    public bool IsRecreationCancel { get; private set; }

    public DateTime BuildStartTime => buildStartTime;

    public DateTime BuildCompleteTime => buildStartTime + GetCompleteSpan();

    public DateTime BuildCompleteTimeForKPI => buildStartTimeForKPI + GetCompleteSpan();

    public BuildingState GetBuildingState() => buildingState;

    public bool IsCompleted() => buildingState == BuildingState.Normal;

    /// <summary>Returns whether the first level is finished.</summary>
    public bool IsCreated() => buildingState is BuildingState.Normal or BuildingState.Upgrading;

    public bool IsUpgrading() => buildingState == BuildingState.Upgrading;

    public bool IsUnderConstructioning() => buildingState == BuildingState.UnderConstruction;

    /// <summary>Also true for obstacles that are not being cleared.</summary>
    public bool IsNotPurchased() => buildingState is BuildingState.NotYetPurchased or BuildingState.Obstacle;

    public bool RequiresPurchase() => buildingState == BuildingState.NotYetPurchased;

    /// <summary>Returns whether the element was placed from the shop but not bought yet.</summary>
    public bool IsAwaitingPurchase() => RequiresPurchase() && MapType != MapType.HQ;

    public void ForceNormalState() => ForceChangeState(BuildingState.Normal);

    public void SetBuildingStateNormal() => ForceChangeState(BuildingState.Normal);

    public void ForceChangeState(BuildingState state) => buildingState = state;

    /// <summary>Returns the total duration of the construction, upgrade or clearing.</summary>
    public TimeSpan GetCompleteSpan() => buildingState switch
    {
        BuildingState.NotYetPurchased or BuildingState.UnderConstruction or BuildingState.Obstacle => BuildDurationSpan,
        BuildingState.Normal => TimeSpan.Zero,
        // After a change of the master data, the next level may be missing.
        BuildingState.Upgrading => GetUpgradeMaster() is { } next ? MapElementExtensions.GetTotalBuildTime(next) : TimeSpan.Zero,
        _ => throw new InvalidOperationException("GetCompleteSpan: " + buildingState),
    };

    public virtual void StartUpgrade()
    {
        buildingState = BuildingState.Upgrading;
        SetBuildStartTimeToNow();
    }

    /// <summary>
    /// Returns whether the element is finished or the time of its construction, upgrade or clearing is up. In the second case, the first call
    /// releases the builders and raises <see cref="FinishUpgradeObservers"/>. For headquarters, it only raises the field's events for the placement.
    /// </summary>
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

    /// <summary>Replaces the element by a new one with the finished level. Returns the new element.</summary>
    public MapElement CompleteUpgrade(Player player)
    {
        var id = buildingState == BuildingState.Upgrading ? GetUpgradeId() : masterId;
        // The master record is checked first, so that the old element isn't destroyed if there is no new one.
        if (!MapElementMasterGetter.Exists(id, MapElementMasterType))
        {
            LogService.LogError(
                $"User {Field.User} attempted to upgrade {masterId} at {mapPosition}, and could not create the new element");
            throw new VokCommonException("アップグレードする施設が存在しません！");
        }

        var field = Field;
        Destroy();
        var element = InstantiateFromMaster(field, id, mapPosition)!;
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

    /// <summary>Makes the view cancel the placement, construction or upgrade in its next frame.</summary>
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

    /// <summary>Returns the price in gems.</summary>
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

    /// <inheritdoc cref="Player.ResetFutureStartTimes"/>
    public virtual void ResetFutureStartTimes(DateTime now)
    {
        if (buildStartTime > now)
            SetBuildStartTime(now);
    }

    /// <summary>Called by <see cref="CompleteUpgrade"/> on the new element.</summary>
    public virtual void OnUpgrade(MapElement oldElement)
    {
        ReturnBuilders();
        IsEndUpgrade = ToBeRecreated = IsRecreationCancel = false;
        buildingState = BuildingState.Normal;
        BuildAlertId = 0;
    }

    internal void SetBuildStartTime(DateTime time) => (buildStartTime, buildStartTimeForKPI) = (time, TimeService.ConvertFromUtc(time));

    /// <summary>Called by <see cref="CompleteUpgrade"/> on the new element, with the element that it replaces.</summary>
    protected virtual void InitializeFromCompleteUpgrade(MapElement father)
    {
    }

    private void SetBuildStartTimeToNow() => SetBuildStartTime(TimeService.CommandTime);
}
