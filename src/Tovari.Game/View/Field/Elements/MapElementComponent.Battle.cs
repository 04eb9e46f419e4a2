/*
 * Before the battle, CreateUIAndEffenctsOnStartPreBattle places the reward marks; the score bonus
 * mark and its time limit then stay in fields that the battle code reads. InitializeBattleContext
 * connects the view to the model's events, and from then on OnDamaged turns each reported hit into
 * gauge, label, sound and effects. UpdateForBattleMode takes the bonus mark away once its time has
 * run out.
 */
using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the element in battle: damage, hit points, and marks for the special rewards for its destruction.</summary>
public partial class MapElementComponent
{
    /// <summary>Height of the hit point gauge above the ground, in world units.</summary>
    private const float GaugeHeight = 10;

    protected HpGauge? hpGauge;
    private bool battleInitialized;
    /// <summary>
    /// Doubles as the flag for a bonus that can still be won: null means there was none, its time
    /// is over, or the mark was removed on destruction.
    /// </summary>
    private SceneObject? scoreEventBonusHoverView;

    /// <summary>The frame of the battle from which the destruction of the element gives no bonus.</summary>
    private int scoreEventBonusLimitTime;

    public HpGauge GetHpGauge()
    {
        // Created on first use, so an element that nobody has asked for a gauge has none, and
        // hpGauge must be checked for null elsewhere.
        if (hpGauge != null)
            return hpGauge;
        var position = Transform.Position with { Y = GaugeHeight };
        hpGauge = Scene.Instantiate(FieldComponent!.HpGaugePrefab, position, Quaternion.Identity, Transform).GetComponent<HpGauge>()!;
        hpGauge.Initialize(true);
        return hpGauge;
    }

    public void InitializeBattleContext()
    {
        // The view of a Tesla tower registers this method for two events.
        if (battleInitialized)
            return;
        // Without this guard a second call would subscribe OnDamaged again, and each hit would
        // show two labels and play its sound twice.
        battleInitialized = true;
        MapElement!.DamagedObservers += OnDamaged;
        if (MapElement is ArmyBuilding army)
            army.SortieUnitObservers += OnSortieUnit;
        effectState = EffectCreaterManager.Instance?.BuildingEffectCreater.RegisterBattleEffect(this);
    }

    /// <summary>Before the battle, marks the element if its destruction gives the attacker a score bonus or, except for walls, skill power.</summary>
    public void CreateUIAndEffenctsOnStartPreBattle()
    {
        if (!Session.IsPrebattleMode || MapElement is not { } element)
            return;
        if (element.HasSkillPower && element.MapType != MapType.Wall)
        {
            var icon = CreateMark(GUITemplatePaths.SKILL_POWER_ICON_HOVERVIEW2);
            icon.GetComponentInChildren<SkillPowerIconComponent>()!.SetLabel(element.SkillPowerPercent);
            // Only this icon disappears when the battle starts; the score bonus mark stays,
            // because its time limit counts in battle frames.
            FieldComponent!.OnStartBattleObservers.Add(() => Scene.Destroy(icon));
        }
        if (element.Field.IsBonusMapElement(element))
            MarkScoreBonus(element);
    }

    protected virtual void UpdateForBattleMode()
    {
        SelectedBuildingAnimation(Time.Delta);
        // The limit frame itself still counts: with a limit of 600 the mark stays at frame 600 and
        // goes at 601, matching the check in OnDamaged.
        if (scoreEventBonusHoverView != null && MapElement is { IsAlive: true } element && scoreEventBonusLimitTime < element.Field.Scheduler!.GameTime)
            RemoveScoreBonusMark();
    }

    private SceneObject CreateMark(string path)
        => Scene.Instantiate(Resources2.LoadPrefab(path, allowNull: false)!, SpriteComponent?.DepthTransform ?? Transform);

    private void MarkScoreBonus(MapElement element)
    {
        var field = element.Field;
        // An element gets no mark if the field has no event or course rank, the event has no
        // chapter, or the building type has no bonus at that rank.
        if (field.EventId is not { } eventId || field.ScoreEventCourseRank is not { } rank
            || Master<ScoreEventStoryChapter>.GetOrDefault(eventId) is not { } chapter
            || !chapter.ScoreBonusSetting.GetBonusBuildingInfos(rank).TryGetValue(element.BuildingType, out var bonus))
            return;
        scoreEventBonusHoverView = CreateMark(GUITemplatePaths.SCORE_EVENT_BONUS_HOVERVIEW);
        scoreEventBonusLimitTime = bonus.limitSeconds * Scheduler.FIXED_FPS;
        element.DestroyObservers += RemoveScoreBonusMark;
    }

    private void RemoveScoreBonusMark()
    {
        if (MapElement is { } element)
            element.DestroyObservers -= RemoveScoreBonusMark;
        Scene.Destroy(scoreEventBonusHoverView);
        scoreEventBonusHoverView = null;
    }

    private static void OnSortieUnit() => SoundManager.PlayCommonSE(SEClips.SortieUnit);

    private void OnDamaged(int damage)
    {
        var element = MapElement!;
        // The cast keeps the fraction: 150 of 200 hit points give 0.75.
        GetHpGauge().Ratio = (float)element.Hp / element.MaxHp;
        SpriteComponent?.Jolt();
        var position = FieldComponent!.GetWorldPositionFromFixedPointPosition(element.GetBottomRightPosition());
        CollectResourceLabelUIAction.CreateLabel(position, damage, CollectResourceLabelUIAction.LABEL_COLOR_BUILDING_DMG, element.Height * 0.5f, false);
        SoundManager.PlayBuildingSE(element, BuildingSEType.Rob);
        EffectCreaterManager.Instance?.BuildingEffectCreater.CreateGetPowerBallEffect(this);
        // Needs the mark to be present still, so this must run before DestroyObservers calls
        // RemoveScoreBonusMark.
        if (scoreEventBonusHoverView != null && !element.IsAlive && element.Field.Scheduler!.GameTime is var now && now <= scoreEventBonusLimitTime)
            EffectCreaterManager.Instance?.BuildingEffectCreater.CreateGetBonusBallEffect(this, now);
    }
}
