using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>The element as a target: numbers, its hit points, and marks for what its fall is worth.</summary>
public partial class MapElementComponent
{
    private const float GaugeHeight = 10;

    protected HpGauge? hpGauge;
    private bool battleInitialized;

    public HpGauge GetHpGauge()
    {
        if (hpGauge != null)
            return hpGauge;
        var place = Transform.Position with { Y = GaugeHeight };
        hpGauge = Scene.Instantiate(FieldComponent!.HpGaugePrefab, place, Quaternion.Identity, Transform).GetComponent<HpGauge>()!;
        hpGauge.Initialize(true);
        return hpGauge;
    }

    public void InitializeBattleContext()
    {
        if (battleInitialized)
            return;
        battleInitialized = true;
        MapElement!.DamagedObservers += OnDamaged;
        if (MapElement is ArmyBuilding army)
            army.SortieUnitObservers += OnSortieUnit;
        effectState = EffectCreaterManager.Instance?.BuildingEffectCreater.RegisterBattleEffect(this);
    }

    /// <summary>Marks what gives the attacker more than its loot, before the battle begins.</summary>
    public void CreateUIAndEffenctsOnStartPreBattle()
    {
        if (!Session.IsPrebattleMode || MapElement is not { } element || element.MapType == MapType.Wall || !element.HasSkillPower
            || Resources2.LoadPrefab(GUITemplatePaths.SKILL_POWER_ICON_HOVERVIEW2, allowNull: true) is not { } template)
            return;
        var icon = Scene.Instantiate(template, SpriteComponent?.DepthTransform ?? Transform);
        if (icon.GetComponentInChildren<Label>() is { } label)
            label.Text = $"+{Math.Clamp(element.SkillPowerPercent, 0, 999)}%";
        FieldComponent!.OnStartBattleObservers.Add(() => Scene.Destroy(icon));
    }

    protected virtual void UpdateForBattleMode() => SelectedBuildingAnimation(Time.Delta);

    private static void OnSortieUnit() => SoundManager.PlayCommonSE(SEClips.SortieUnit);

    private void OnDamaged(int damage)
    {
        var element = MapElement!;
        GetHpGauge().Ratio = (float)element.Hp / element.MaxHp;
        var place = FieldComponent!.GetWorldPositionFromFixedPointPosition(element.GetBottomRightPosition());
        CollectResourceLabelUIAction.CreateLabel(place, damage, CollectResourceLabelUIAction.LABEL_COLOR_BUILDING_DMG, element.Height * 0.5f, false);
        SoundManager.PlayBuildingSE(element, BuildingSEType.Rob);
        EffectCreaterManager.Instance?.BuildingEffectCreater.CreateGetPowerBallEffect(this);
    }
}
