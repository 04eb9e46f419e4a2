/*
 * Turns the figures of a MapElement into rows of the info window. UpdateInfos takes the element's
 * BuildingInfo, sets columnIndex back to −1 and calls the steps in a fixed order; a step that has
 * a figure adds a row through UpdateInfo, which counts columnIndex up. The order of the calls is
 * therefore the order on the screen, and it decides which rows get the six places. Derived views
 * can override single steps and read Info in them.
 */
using System.Globalization;

namespace Tovari;

/// <summary>The rows, from top to bottom. A figure of −1 is none.</summary>
public partial class BuildingInfoUIView
{
    private const decimal FrameSeconds = 0.02m;

    protected BuildingInfo Info { get; private set; } = new();

    /// <summary>
    /// A frame is 0.02 seconds, so 75 frames give 1.5 and 50 give 1. Decimal keeps the product
    /// exact, and the invariant culture keeps the point.
    /// </summary>
    protected static string ToSeconds(int frames) => (frames * FrameSeconds).ToString("0.##", CultureInfo.InvariantCulture);

    protected virtual void SetFirstInfo()
    {
    }

    protected virtual void SetHpInfo()
    {
        // The cast comes before the division, which would otherwise drop the fraction: 300 of 400
        // fills 0.75 of the bar.
        if (Info.hp != -1 && MapElement.MaxHp != -1)
            UpdateInfo(Text("BUILDING_INFO_MAX_HP"), $"{Info.hp}/{MapElement.MaxHp}", ContantType.GreenSlider, (float)Info.hp / MapElement.MaxHp);
    }

    protected virtual void SetAttackDamageInfo()
    {
        if (Info.damageType == null || Info.attackDamage == -1 || Info.maxLevelAttackDatame == -1)
            return;
        var damage = Info.maxAttackDamage == -1 ? $"{Info.attackDamage}" : $"{Info.attackDamage}-{Info.maxAttackDamage}";
        // The text may show a range, but the bar compares attackDamage alone with
        // maxLevelAttackDatame: 30-40 with 120 there fills a quarter.
        UpdateInfo(Text("BUILDING_INFO_ATTACK_DAMAGE"), damage, ContantType.OrangeSlider, (float)Info.attackDamage / Info.maxLevelAttackDatame);
    }

    protected virtual void SetFireTimeInfo()
    {
        if (Info.fireTime != -1)
            UpdateInfo(Text("BUILDING_INFO_FIRE_TIME"), ToSeconds(Info.fireTime) + "秒");
    }

    protected virtual void SetResourcePerHour()
    {
        if (Info.resourcePerHour == -1)
            return;
        // Only the plain window multiplies by the boost: 200 per hour with a boost of 2 shows 400
        // in red.
        var boost = IsPlainInfo && MapElement is ResourceProduceBuilding { IsBoosted: true } producer ? producer.GetBoostAmount() : 1;
        UpdateInfo(Text("BUILDING_INFO_RESOURCE_PER_HOUR"), Info.resourcePerHour * boost, valueIsRed: boost != 1);
    }

    protected virtual void SetWheatStorageMaxMana()
    {
        if (MapElement is ResourceStoreBuilding { BuildingType: VKBuildingType.WheatStorage } storage)
            UpdateInfo(Text("MAXIMUM_MANA"), storage.MaxMana);
    }

    protected virtual void SetMaxResourceAmount() => AddFigure("BUILDING_INFO_MAX_RESOURCE_AMOUNT", Info.maxResourceAmount);

    protected virtual void SetMaxCost()
    {
        if (Info.maxCost == -1)
            return;
        // A current cost changes the title as well as the text: 3 with a maximum of 10 reads 3/10.
        if (Info.curCost == -1)
            UpdateInfo(Text("MAXIMUM_COST"), Info.maxCost);
        else
            UpdateInfo(Text("MANA_RECEPTION"), $"{Info.curCost}/{Info.maxCost}");
    }

    protected virtual void SetPoisonDamageInfo()
    {
        if (MapElement is SpearLauncher { SpearLauncherMaster: { } master })
            UpdateInfo(Text("BUILDING_INFO_POISON_DAMAGE"), master.PoisonDamage);
    }

    protected virtual void SetMaxAttackRange()
    {
        if (Info.maxAttackRange != -1)
        {
            // Ranges are halved as whole numbers: 4 and 20 give 2-10, and a maximum of 15 gives 7.
            // A lower bound of 0 or −1 is left out.
            UpdateInfo(Text("BUILDING_INFO_MAX_ATTACK_RANGE"),
                (Info.minAttackRange < 1 ? "" : $"{Info.minAttackRange / 2}-") + $"{Info.maxAttackRange / 2}マス");
        }
    }

    protected virtual void SetDamageRange() => AddFigure("BUILDING_INFO_DAMAGE_RANGE", Info.damageRange, 2, "マス");

    protected virtual void SetTriggerRadius() => AddFigure("BUILDING_INFO_TRIGGER_RADIUS", Info.TriggerRadius, 2, "マス");

    protected virtual void SetUnitCount()
    {
        if (Info.unitCount == -1)
            return;
        var count = Info.squadNumber == -1 ? $"{Info.unitCount}" : $"{Info.unitCount}/{Info.squadNumber}";
        // Six units with a squad number of 5 show as 6/5 in red.
        UpdateInfo(Text("BUILDING_INFO_REINF_COUNT"), count, valueIsRed: Info.squadNumber < Info.unitCount);
    }

    protected virtual void SetParameterPercentage() => AddFigure("BUILDING_INFO_STATUS_PERCENTAGE", Info.parameterPercentage, 1, "%");

    private static string Text(string key) => UIUtils.GetUIString(key) ?? key;

    private void UpdateInfos()
    {
        (columnIndex, Info) = (-1, MapElement.BuildingInfo);
        SetFirstInfo();
        SetHpInfo();
        SetAttackDamageInfo();
        SetFireTimeInfo();
        SetResourcePerHour();
        AddFigure("BUILDING_INFO_RESOURCE_AMOUNT", Info.resourceAmount);
        SetMaxResourceAmount();
        SetWheatStorageMaxMana();
        if (Info.damageType is { } damageType)
            UpdateInfo(Text("BUILDING_INFO_DAMAGE_TYPE"), UIUtils.DamageTypeToDisplay(damageType));
        AddFigure("BUILDING_INFO_SUMMON_COUNT", Info.summonCount, 1, "体");
        // A null branch adds no row, while CardBranch.None does.
        if (Info.branch is { } branch)
            UpdateInfo(Text("BUILDING_INFO_BRANCH"), branch == CardBranch.None ? "なし" : NameUtils.GetName(branch));
        AddFigure("BUILDING_INFO_LAUNCH_TIME", Info.launchTime, 1, "秒後");
        SetMaxCost();
        SetPoisonDamageInfo();
        SetMaxAttackRange();
        SetDamageRange();
        SetTriggerRadius();
        SetUnitCount();
        SetParameterPercentage();
        SetExButton();
    }

    /// <summary>
    /// The division is done on whole numbers before the unit is appended, so 7 with a divisor of 2
    /// gives 3. Zero is a figure and gets a row.
    /// </summary>
    private void AddFigure(string key, int figure, int divisor = 1, string unit = "")
    {
        if (figure != -1)
            UpdateInfo(Text(key), figure / divisor + unit);
    }
}
