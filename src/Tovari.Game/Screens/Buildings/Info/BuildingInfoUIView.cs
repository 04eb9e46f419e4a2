using System.Globalization;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Shows the picture and description of an element, and up to six rows with values, some with a bar. Values that the element doesn't have get no row.
/// </summary>
public class BuildingInfoUIView : GUIPopupView
{
    private const int RowCount = 6;
    private const decimal SecondsPerFrame = 0.02m;

    private readonly List<GUIInfo> propertyList = [];
    private SceneObject? detailsContainer;
    private SceneObject? centeredPicture;

    /// <summary>Index of the last row; −1 if there are no rows.</summary>
    protected int columnIndex = -1;

    public BuildingInfoUIView()
    {
        WindowType = PopupWindowType.Large;
        TemplatePathList.Add(guiPrefabPaths);
    }

    /// <summary>How a row shows its value.</summary>
    public enum ContantType
    {
        Default,
        GreenSlider,
        OrangeSlider,
    }

    public MapElement MapElement { get; private set; } = null!;

    /// <summary>The values of the element. A value of −1 or null gets no row.</summary>
    protected BuildingInfo Info { get; private set; } = new();

    protected virtual string guiPrefabPaths => GUITemplatePaths.BUILDING_INFO_DIALOG;

    protected virtual string windowTitle
        => NameUtils.GetElementDisplayName(MapElement) + (MapElement.IsDecorative ? "" : " レベル" + UIUtils.GetDisplayLevel(MapElement));

    /// <summary>Whether this is the information window itself and not a derived one. Only the information window shows values in red.</summary>
    private bool IsPlainInfo => GetType() == typeof(BuildingInfoUIView);

    public void Initialize(MapElement element)
    {
        SetMapElement(element);
        WindowTitle = windowTitle;
        SetPropertyList();
    }

    public void SetPropertyList()
    {
        propertyList.Clear();
        ResetContants();
        UpdateCommonInfos(MapElement, true);
        UpdateInfos();
        SetExButton();
    }

    protected virtual void SetMapElement(MapElement element) => MapElement = element;

    /// <summary>Hides all rows.</summary>
    protected virtual void ResetContants()
    {
        for (var row = 0; row < RowCount; row++)
            Add(Visible("Contant" + row, false));
    }

    protected virtual void UpdateCommonInfos(MapElement element, bool visibleFlavor)
    {
        var picture = BuildingThumbnail.Load(element);
        Add(Picture("BuildingTexture", picture));
        Add(Picture("BuildingTextureCentered", picture));
        Add(Text("FlavorLabel", element.Master.Flavor ?? "", visibleFlavor));
    }

    protected void Add(GUIInfo record) => propertyList.Add(record);

    protected void UpdateInfo(string name, int value, ContantType type = ContantType.Default, float gaugeValue = 1, bool valueIsRed = false)
        => UpdateInfo(name, UIUtils.ToAmount(value), type, gaugeValue, valueIsRed);

    /// <summary>Adds a row. The template has only six, so further ones aren't shown.</summary>
    protected void UpdateInfo(string name, string value, ContantType type = ContantType.Default, float gaugeValue = 1, bool valueIsRed = false)
    {
        var (row, isRed, hasGauge) = (++columnIndex, valueIsRed && IsPlainInfo, type != ContantType.Default);
        Add(Text("MainLabel" + row, name));
        Add(Text("Value" + row, value, !isRed));
        Add(Text("ValueRed" + row, value, isRed));
        Add(Visible("BackSprite" + row, !hasGauge));
        Add(new GUIViewInfo { Name = "Gauge" + row, Visible = hasGauge, Value = Math.Clamp(gaugeValue, 0, 1) });
        Add(Picture("Foreground" + row, type switch { ContantType.OrangeSlider => "gauge_orange", ContantType.GreenSlider => "gauge_green2", _ => "" }));
        Add(Visible("Contant" + row, true));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        UpdateProperties(propertyList);
        detailsContainer = RootObject!.FindInChildren("BuildingTexture", includeInactive: true)?.Transform.Parent?.SceneObject;
        centeredPicture = RootObject.FindInChildren("BuildingTextureCentered", includeInactive: true);
        SetMode();
        if (IsPlainInfo)
            MapElement.FinishUpgradeObservers += ShowFinishedBuilding;
    }

    /// <summary>Adds a button that lists the units in the reinforcement castle; hidden for other elements.</summary>
    private void SetExButton() => Add(new GUIControllerInfo
    {
        Name = "ExButton",
        Visible = MapElement is ReinforcementCastle,
        ClickEvent = _ => CardListPopupUIAction.CreatePerformForReinforcementCastleInfo((ReinforcementCastle)MapElement),
    });

    /// <summary>Shows the picture in the centre if the element has no values.</summary>
    private void SetMode()
    {
        detailsContainer?.SetActive(columnIndex >= 0);
        centeredPicture?.SetActive(columnIndex < 0);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        MapElement.FinishUpgradeObservers -= ShowFinishedBuilding;
    }

    /// <summary>
    /// Called when a construction or an upgrade ends while the window is open. The element's new object already exists, because MapElementComponent
    /// handles the event first.
    /// </summary>
    private void ShowFinishedBuilding()
    {
        if (MapElement.Field.GetMapElement(MapElement.MapPosition) is not { } finished)
            return;
        Initialize(finished);
        UpdateProperties(propertyList);
        SetMode();
    }

    protected static string ToSeconds(int frames) => (frames * SecondsPerFrame).ToString("0.##", CultureInfo.InvariantCulture);

    protected virtual void SetFirstInfo()
    {
    }

    protected virtual void SetHpInfo()
    {
        if (Info.hp == -1 || MapElement.MaxHp == -1)
            return;
        // A trap with a hidden tower shows the tower's hit points, which exceed its own.
        var max = Math.Max(Info.hp, MapElement.MaxHp);
        UpdateInfo(UIStrings.Get("BUILDING_INFO_MAX_HP"), $"{UIUtils.ToAmount(Info.hp)}/{UIUtils.ToAmount(max)}", ContantType.GreenSlider, (float)Info.hp / max);
    }

    protected virtual void SetAttackDamageInfo()
    {
        if (Info.damageType == null || Info.attackDamage == -1 || Info.maxLevelAttackDatame == -1)
            return;
        var damage = Info.maxAttackDamage == -1 ? $"{Info.attackDamage}" : $"{Info.attackDamage}-{Info.maxAttackDamage}";
        UpdateInfo(UIStrings.Get("BUILDING_INFO_ATTACK_DAMAGE"), damage, ContantType.OrangeSlider, (float)Info.attackDamage / Info.maxLevelAttackDatame);
    }

    protected virtual void SetFireTimeInfo()
    {
        if (Info.fireTime != -1)
            UpdateInfo(UIStrings.Get("BUILDING_INFO_FIRE_TIME"), ToSeconds(Info.fireTime) + "秒");
    }

    protected virtual void SetResourcePerHour()
    {
        if (Info.resourcePerHour == -1)
            return;
        var boost = IsPlainInfo && MapElement is ResourceProduceBuilding { IsBoosted: true } producer ? producer.GetBoostAmount() : 1;
        UpdateInfo(UIStrings.Get("BUILDING_INFO_RESOURCE_PER_HOUR"), Info.resourcePerHour * boost, valueIsRed: boost != 1);
    }

    protected virtual void SetWheatStorageMaxMana()
    {
        if (MapElement is ResourceStoreBuilding { BuildingType: VKBuildingType.WheatStorage } storage)
            UpdateInfo(UIStrings.Get("MAXIMUM_MANA"), storage.MaxMana);
    }

    protected virtual void SetMaxResourceAmount() => AddValue("BUILDING_INFO_MAX_RESOURCE_AMOUNT", Info.maxResourceAmount);

    protected virtual void SetMaxCost()
    {
        if (Info.maxCost == -1)
            return;
        if (Info.curCost == -1)
            UpdateInfo(UIStrings.Get("MAXIMUM_COST"), Info.maxCost);
        else
            UpdateInfo(UIStrings.Get("MANA_RECEPTION"), $"{Info.curCost}/{Info.maxCost}");
    }

    /// <summary>Adds a row with the number of spells in stock and in production, and the maximum.</summary>
    protected virtual void AddMaxSpellCount()
    {
        if (Info.maxMagicCost != -1)
            UpdateInfo(UIStrings.Get("BUILDING_INFO_SPELLS"), $"{Info.curCost}/{Info.maxMagicCost}");
    }

    protected virtual void SetPoisonDamageInfo()
    {
        if (MapElement is SpearLauncher { SpearLauncherMaster: { } master })
            UpdateInfo(UIStrings.Get("BUILDING_INFO_POISON_DAMAGE"), master.PoisonDamage);
    }

    protected virtual void SetMaxAttackRange()
    {
        if (Info.maxAttackRange != -1)
        {
            UpdateInfo(UIStrings.Get("BUILDING_INFO_MAX_ATTACK_RANGE"),
                (Info.minAttackRange < 1 ? "" : $"{Info.minAttackRange / 2}-") + $"{Info.maxAttackRange / 2}マス");
        }
    }

    protected virtual void SetDamageRange() => AddValue("BUILDING_INFO_DAMAGE_RANGE", Info.damageRange, 2, "マス");

    protected virtual void SetTriggerRadius() => AddValue("BUILDING_INFO_TRIGGER_RADIUS", Info.TriggerRadius, 2, "マス");

    protected virtual void SetUnitCount()
    {
        if (Info.unitCount == -1)
            return;
        var count = Info.squadNumber == -1 ? $"{Info.unitCount}" : $"{Info.unitCount}/{Info.squadNumber}";
        UpdateInfo(UIStrings.Get("BUILDING_INFO_REINF_COUNT"), count, valueIsRed: Info.squadNumber < Info.unitCount);
    }

    protected virtual void SetParameterPercentage() => AddValue("BUILDING_INFO_STATUS_PERCENTAGE", Info.parameterPercentage, 1, "%");

    private void UpdateInfos()
    {
        (columnIndex, Info) = (-1, MapElement.BuildingInfo);
        SetFirstInfo();
        SetHpInfo();
        SetAttackDamageInfo();
        SetFireTimeInfo();
        SetResourcePerHour();
        AddValue("BUILDING_INFO_RESOURCE_AMOUNT", Info.resourceAmount);
        SetMaxResourceAmount();
        SetWheatStorageMaxMana();
        if (Info.damageType is { } damageType)
            UpdateInfo(UIStrings.Get("BUILDING_INFO_DAMAGE_TYPE"), UIUtils.DamageTypeToDisplay(damageType));
        AddValue("BUILDING_INFO_SUMMON_COUNT", Info.summonCount, 1, "体");
        if (Info.branch is { } branch)
            UpdateInfo(UIStrings.Get("BUILDING_INFO_BRANCH"), branch == CardBranch.None ? "なし" : NameUtils.GetName(branch));
        AddValue("BUILDING_INFO_LAUNCH_TIME", Info.launchTime, 1, "秒後");
        SetMaxCost();
        AddMaxSpellCount();
        SetPoisonDamageInfo();
        SetMaxAttackRange();
        SetDamageRange();
        SetTriggerRadius();
        SetUnitCount();
        SetParameterPercentage();
    }

    /// <summary>Adds a row, unless the value is −1.</summary>
    /// <param name="divisor">2 for ranges, because players see squares of 2 × 2 cells.</param>
    private void AddValue(string key, int value, int divisor = 1, string unit = "")
    {
        if (value != -1)
            UpdateInfo(UIStrings.Get(key), UIUtils.ToAmount(value / divisor) + unit);
    }
}
