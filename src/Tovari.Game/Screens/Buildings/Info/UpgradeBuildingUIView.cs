/*
 * Compares an element with its next level and offers the upgrade. SetMapElement builds a temporary
 * element at the next level, and the Set and Add overrides then let the base class write a row
 * with the current value and add the difference to that same row. Once the window exists,
 * OnCreated shows the reason that blocks the upgrade or a warning, and for a castle also a list of
 * the buildings it unlocks. If the castle level is too low, the window watches the field and
 * refreshes its price and button when a suitable castle is added.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the values of an element, and how much the next level adds to them.</summary>
public class UpgradeBuildingUIView : BuildingInfoUIView
{
    /// <summary>
    /// ResetContants hides the increases of rows 0 to 5; a further row needs a higher count here.
    /// </summary>
    private const int RowCount = 6;

    /// <summary>
    /// The element at its next level, created only for this view. If the element has no next level or is being constructed, the element itself.
    /// </summary>
    public MapElement NewMapElement { get; protected set; } = null!;

    /// <summary>
    /// Values of NewMapElement. The overrides below subtract the current Info from them to get the
    /// increases.
    /// </summary>
    public BuildingInfo NewBuildingInfo { get; protected set; } = null!;

    /// <summary>
    /// Stays null unless the element is a castle.
    /// </summary>
    public UpgradeCastleUnlockBuildingsSubview? Subview { get; private set; }

    protected override string guiPrefabPaths => GUITemplatePaths.UPGRADE_BUILDING;

    protected override string BaseLogName => base.BaseLogName + "," + NameUtils.GetElementDisplayName(MapElement);

    protected override string windowTitle => UIStrings.Get("UPGRADE_TO_LEVEL_CONFIRMATION", UIUtils.GetDisplayNextLevel(MapElement));

    protected virtual bool IsVisibleFlavor => MapElement is not Castle;

    protected virtual bool IsVisibleUnlockBuildings => MapElement is Castle;

    protected virtual string TimeDescriptionLabelText => "所要時間";

    /// <summary>
    /// Uses the next level's element, because the time shown is that of the upgrade to it.
    /// </summary>
    protected virtual string TimeLabelText => UIUtils.RemainingTime(NewMapElement.BuildDurationSpan);

    /// <summary>
    /// An empty text hides the label, so callers can pass an empty warning to clear an earlier
    /// message.
    /// </summary>
    public void SetErrorMessage(string text) => UpdateProperties([Text("ErrorLabel", text, text.Length > 0)]);

    protected override void SetMapElement(MapElement element)
    {
        base.SetMapElement(element);
        NewMapElement = element;
        if (element.GetUpgradeMaster() is { } next)
        {
            NewMapElement = MapElement.CreateFromMaster(next);
            NewMapElement.InitializeFieldElement(element.Field);
            NewMapElement.InitializeForUpgradePage();
            // Shows the next level in the ballista's current mode.
            if (element is Ballista now && NewMapElement is Ballista later && later.Mode != now.Mode)
                later.SwitchMode();
        }
        // Read last, when the new element is initialized and a ballista has its final mode.
        NewBuildingInfo = NewMapElement.BuildingInfo;
    }

    /// <summary>
    /// Hides the increases first, because a row calls UpdateRiseInfo only if both levels have a
    /// value. Without this, a row could keep showing an increase that belongs to other content.
    /// </summary>
    protected override void ResetContants()
    {
        base.ResetContants();
        for (var row = 0; row < RowCount; row++)
        {
            Add(Visible("RiseValue" + row, false));
            Add(Visible("RiseGauge" + row, false));
        }
    }

    protected override void UpdateCommonInfos(MapElement element, bool visibleFlavor)
    {
        // Passes the next level's element and this class's own flavor rule on, in place of both
        // parameters.
        base.UpdateCommonInfos(NewMapElement, IsVisibleFlavor);
        Add(Text("TimeDescriptionLabel", TimeDescriptionLabelText));
        Add(Text("TimeLabel", TimeLabelText));
        // Starts hidden; OnCreated shows it later if there is something to report.
        Add(Text("ErrorLabel", "", isVisible: false));
        Add(Visible("UnlockBuildings", IsVisibleUnlockBuildings));
        Array.ForEach(GetPriceViewInfos(), Add);
    }

    protected override void SetHpInfo()
    {
        // A value of −1 means that the element has no HP to show, so the row is left out.
        if (Info.hp == -1 || Info.maxLevelHp == -1)
            return;
        // Writes the row here instead of calling the base method. The gauges are shares of the
        // highest level's HP: with 300 now, 450 next and 1200 at most, they stand at 0.25 and
        // 0.375, and the increase is 150. The cast to float prevents an integer division, which
        // would give 0.
        UpdateInfo(UIStrings.Get("BUILDING_INFO_MAX_HP"), Info.hp, ContantType.GreenSlider, (float)Info.hp / Info.maxLevelHp);
        if (NewBuildingInfo.hp != -1)
            UpdateRiseInfo(NewBuildingInfo.hp - Info.hp, ContantType.GreenSlider, (float)NewBuildingInfo.hp / NewBuildingInfo.maxLevelHp);
    }

    protected override void SetAttackDamageInfo()
    {
        base.SetAttackDamageInfo();
        var (now, next) = (Info, NewBuildingInfo);
        // The base method has already written the current damage; without a damage type or a known
        // maximum, no increase is added to it.
        if (now.damageType == null || now.maxLevelAttackDatame == -1 || !AreBothKnown(now.attackDamage, next.attackDamage))
            return;
        var (rise, gauge) = (next.attackDamage - now.attackDamage, (float)next.attackDamage / next.maxLevelAttackDatame);
        // Without an upper damage value at both levels, the damage is a single number and gets a
        // single increase.
        if (!AreBothKnown(now.maxAttackDamage, next.maxAttackDamage))
        {
            UpdateRiseInfo(rise, ContantType.OrangeSlider, gauge);
            return;
        }
        // For a damage of 10 to 20 that becomes 12 to 25, the text is (+2/+5). It is visible if
        // either end grows, and the gauge follows the lower value.
        var upper = next.maxAttackDamage - now.maxAttackDamage;
        UpdateRiseInfo(rise > 0 || upper > 0, $"(+{rise}/+{upper})", ContantType.OrangeSlider, gauge);
    }

    protected override void SetFireTimeInfo()
    {
        base.SetFireTimeInfo();
        var rise = NewBuildingInfo.fireTime - Info.fireTime;
        // A shorter time gives a negative difference, which is shown as well, since only 0 hides
        // it. The plus sign is added just for values from 0 up.
        if (AreBothKnown(Info.fireTime, NewBuildingInfo.fireTime))
            UpdateRiseInfo(rise != 0, $"({(rise >= 0 ? "+" : "")}{ToSeconds(rise)})", ContantType.Default, 1);
    }

    protected override void SetResourcePerHour()
    {
        base.SetResourcePerHour();
        ShowIncrease(Info.resourcePerHour, NewBuildingInfo.resourcePerHour);
    }

    protected override void SetWheatStorageMaxMana()
    {
        base.SetWheatStorageMaxMana();
        // Takes the capacity from the buildings themselves, not from BuildingInfo, and only for a
        // wheat storage.
        if (MapElement is ResourceStoreBuilding { BuildingType: VKBuildingType.WheatStorage } now && NewMapElement is ResourceStoreBuilding next)
            ShowIncrease(now.MaxMana, next.MaxMana);
    }

    protected override void SetMaxResourceAmount()
    {
        base.SetMaxResourceAmount();
        ShowIncrease(Info.maxResourceAmount, NewBuildingInfo.maxResourceAmount);
    }

    protected override void SetMaxCost()
    {
        base.SetMaxCost();
        ShowIncrease(Info.maxCost, NewBuildingInfo.maxCost);
    }

    protected override void AddMaxSpellCount()
    {
        base.AddMaxSpellCount();
        ShowIncrease(Info.maxMagicCost, NewBuildingInfo.maxMagicCost);
    }

    protected override void SetPoisonDamageInfo()
    {
        base.SetPoisonDamageInfo();
        // The poison damage is read from the master data, so both levels must have it loaded.
        if (MapElement is SpearLauncher { SpearLauncherMaster: { } now } && NewMapElement is SpearLauncher { SpearLauncherMaster: { } next })
            ShowIncrease(now.PoisonDamage, next.PoisonDamage);
    }

    protected override void SetMaxAttackRange()
    {
        base.SetMaxAttackRange();
        var (now, next) = (Info, NewBuildingInfo);
        if (!AreBothKnown(now.maxAttackRange, next.maxAttackRange))
            return;
        var rise = next.maxAttackRange - now.maxAttackRange;
        // Without an inner limit of at least 1, the range is one number, and so is its increase.
        // Ranges are halved for display by integer division, so a growth of 5 appears as 2.
        if (now.minAttackRange < 1)
        {
            UpdateRiseInfo(rise / 2);
            return;
        }
        var inner = next.minAttackRange - now.minAttackRange;
        // An element whose range grows from 4–20 to 4–24 shows (+0/+2).
        UpdateRiseInfo(inner > 0 || rise > 0, $"(+{Math.Abs(inner) / 2}/+{rise / 2})", ContantType.Default, 1);
    }

    protected override void SetDamageRange()
    {
        base.SetDamageRange();
        // The divisor halves the difference, as for the attack range: 6 to 10 gives 2.
        ShowIncrease(Info.damageRange, NewBuildingInfo.damageRange, 2);
    }

    protected override void SetTriggerRadius()
    {
        base.SetTriggerRadius();
        ShowIncrease(Info.TriggerRadius, NewBuildingInfo.TriggerRadius, 2);
    }

    protected override void SetUnitCount()
    {
        base.SetUnitCount();
        // The squad number counts only for an element that has a unit count.
        if (Info.unitCount != -1)
            ShowIncrease(Info.squadNumber, NewBuildingInfo.squadNumber);
    }

    /// <summary>Shows the increase of the last row's value; hidden if it is 0.</summary>
    protected void UpdateRiseInfo(float rise, ContantType type = ContantType.Default, float gaugeValue = 1)
        => UpdateRiseInfo(rise != 0, $"({UIUtils.ChangeValueDecorationPlus(rise)})", type, gaugeValue);

    /// <summary>
    /// Writes to the row at columnIndex, so it must be called after that row's value is written and
    /// before the next row starts. The gauge is limited to 0 to 1 and stays hidden for the Default
    /// type, which shows the text alone.
    /// </summary>
    protected void UpdateRiseInfo(bool visible, string rise, ContantType type, float gaugeValue)
    {
        Add(Text("RiseValue" + columnIndex, rise, visible));
        Add(new GUIViewInfo
        {
            Name = "RiseGauge" + columnIndex,
            Value = Math.Clamp(gaugeValue, 0, 1),
            Visible = visible && type != ContantType.Default,
        });
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        // The branches exclude each other, so at most one message appears: the story lock for a
        // castle, otherwise the castle level, and the resource warning only if that level is
        // reached.
        if (MapElement is Castle castle)
        {
            Subview = new UpgradeCastleUnlockBuildingsSubview(this, FastFindInChildrenCache("UnlockGrid"), castle, GUITemplatePaths.UNLOCK_BUILDING_ITEM);
            Subview.Create();
            if (!castle.IsUnlockByStory())
                SetErrorMessage(UIUtils.GetLockedUpgradeByStoryMessage(castle));
        }
        else if (!NewMapElement.IsAchieveCastleLevel(MapElement.Field))
        {
            // The message states the required level plus 1, so a stored 4 is reported as 5.
            SetErrorMessage(UIStrings.Get("PLEASE_UPGRADE_CASTLE", NewMapElement.RequiredCastleLevel + 1));
            MapElement.Field.AddMapElementObservers += OnMapElementAdded;
        }
        else if (GetResourceLossWarning() is { Length: > 0 } loss)
            SetErrorMessage(loss);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // Runs even if OnCreated never subscribed; removing an absent handler has no effect.
        // Without it, the field would keep a reference to the closed window.
        MapElement.Field.AddMapElementObservers -= OnMapElementAdded;
    }

    /// <summary>Enables the upgrade if the castle reaches the required level while the window is open.</summary>
    private void OnMapElementAdded(MapElement element)
    {
        if (element is not Castle || !NewMapElement.IsAchieveCastleLevel(element.Field))
            return;
        // Replaces the castle message with the resource warning, or hides the label if the warning
        // is empty.
        SetErrorMessage(GetResourceLossWarning());
        UpdateProperties(GetPriceViewInfos());
    }

    /// <summary>Returns a warning if the upgrade would discard resources for which the storages have no room; otherwise an empty string.</summary>
    private string GetResourceLossWarning() => MapElement is ResourceProduceBuilding producer && producer.GetUncollectableAmount() is > 0 and var excess
        ? UIStrings.Get("UPGRADE_LOSES_STOCK", NameUtils.GetDisplayName(producer.ResType) + UIUtils.ToAmount(excess))
        : "";

    /// <summary>
    /// Used both for the first display and after a castle change, so that price, button and wallet
    /// stay consistent. The button depends on the building rules, not on the wallet: if resources
    /// are short, the click leads to a dialog that deals with it. A missing wallet counts as 0 and
    /// as not affordable.
    /// </summary>
    private GUIInfo[] GetPriceViewInfos()
    {
        var price = NewMapElement.GetPrice(MapElement.Field);
        var wallet = Player.Resources.GetResourceByType(price.Type);
        var canUpgrade = MapElementExtensions.CanBeBuilt(NewMapElement.Master, MapElement.Field);
        return
        [
            Text("UpgradeCostLabel", UIUtils.GetResourceAmountStringForBitMap(
                new(price.Type, price.Amount), wallet?.CanAfford(price.Amount) ?? false, canUpgrade)),
            new GUIControllerInfo { Name = "UpgradeButton", Enabled = canUpgrade },
            Text("GoldLabel", UIUtils.ResourceTypeToFontType(price.Type) + UIUtils.ToAmount(wallet?.Amount ?? 0)),
        ];
    }

    /// <summary>Returns whether the element has a value at both levels; −1 means that it doesn't.</summary>
    private static bool AreBothKnown(int now, int next) => now != -1 && next != -1;

    /// <summary>
    /// Adds nothing if either level is −1; otherwise 100 to 150 gives 50. The division is an
    /// integer one and drops the remainder.
    /// </summary>
    private void ShowIncrease(int now, int next, int divisor = 1)
    {
        if (AreBothKnown(now, next))
            UpdateRiseInfo((next - now) / divisor);
    }
}

/// <summary>Lists the buildings of which the castle's next level allows more.</summary>
public class UpgradeCastleUnlockBuildingsSubview(GUIViewNGUI view, SceneObject? parent, Castle castle, string elementPrefabPath)
    : GUIScrollSubviewPerPage(view, parent)
{
    private const string ItemName = "UnlockBuilding";

    /// <summary>
    /// Checks the number first, because a cast to an enum accepts undefined values without an
    /// error.
    /// </summary>
    public static Texture? GetBuildingThumbnail(int baseId) => Enum.IsDefined((VKBuildingType)baseId)
        ? BuildingThumbnail.Load(UIUtils.GetBuildingThumbnailPath(((VKBuildingType)baseId).ToString(), 1))
        : throw new ArgumentException("無効な baseId " + baseId);

    protected override void GenerateElements()
    {
        var template = SafeUIUtils.LoadTemplateWithAspectRatio(elementPrefabPath);
        var index = 0;
        foreach (var (baseId, unlocked) in castle.GetUnlockBuildings(GameLogicComponent.CurrentServerTime))
        {
            // Skipped entries don't advance the index, so the items are numbered without gaps:
            // active, inactive, active gives 0 and 1.
            if (!unlocked.IsActive)
                continue;
            var itemObject = View.AddChild(ContentObject, template);
            itemObject.Name = ItemName;
            var item = itemObject.GetComponent<VKUIDragPanelContentComponent>()!;
            item.Index = index++;
            // Marks buildings that are new to the player's castle level; the count below is set
            // for these and the others alike.
            item.objects[0].SetActive(unlocked.IsNewBuilding);
            item.Text = UIUtils.ToCount(unlocked.Count);
            item.texture!.Texture = GetBuildingThumbnail(baseId);
            AddChild(item);
        }
    }
}
