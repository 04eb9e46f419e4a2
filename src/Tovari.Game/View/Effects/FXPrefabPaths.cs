/*
 * Builds template paths at compile time from a private folder prefix and a remainder. FXPool keeps
 * its unused effects by this text, and EffectCreater its lists per owner, so constants with equal
 * text share both, while a difference in upper or lower case separates them. A value that ends in
 * .prefab and has no braces is complete; the others must be extended or filled in before they are
 * used as a path. The compiler doesn't check that a template exists: for a wrong path,
 * FXPool.PreLoad logs a warning and loads nothing. Other assemblies copy the values when they are
 * compiled, so they must be rebuilt after a change.
 */
namespace Tovari;

/// <summary>Paths of effect templates. Some constants are only the beginning of a path, or contain placeholders.</summary>
public static class FXPrefabPaths
{
    /// <summary>
    /// The only prefix outside Effects/. Like the others it ends with a slash, which the constants
    /// below rely on, as they append a folder or file name directly.
    /// </summary>
    private const string TUTORIAL = "UI/Prefabs/Statics/MainScene/Panels/Tutorial/";
    private const string BUILDING = "Effects/Building/";
    private const string BATTLE = "Effects/Battle/";
    private const string UNIT = "Effects/Unit/";
    private const string SKILL = "Effects/Skill/";
    private const string UI = "Effects/UI/";

    // Buildings at home, and resources that are collected or stolen.
    public const string GOLD_COLLECT = BUILDING + "GOLD_COLLECT/GOLD_COLLECT.prefab";
    public const string WHEAT_COLLECT = BUILDING + "WHEAT_COLLECT/WHEAT_COLLECT.prefab";
    public const string MILK_COLLECT = BUILDING + "MILK_COLLECT/MILK_COLLECT.prefab";
    /// <summary>
    /// The placeholder is the file name alone, so a value of X gives
    /// Effects/Building/GOODS/X.prefab. Left unfilled, the braces would be looked up literally.
    /// </summary>
    public const string COLLECTED_RESOURCE = BUILDING + "GOODS/{0}.prefab";
    public const string GEMS_COLLECT = BUILDING + "GEMS/GEMS.prefab";
    /// <summary>
    /// The stolen variants of gold, wheat and milk lie in the folders of their collect effects, so
    /// moving such a folder affects both constants. Mana has a folder of its own.
    /// </summary>
    public const string GOLD_STOLEN = BUILDING + "GOLD_COLLECT/GOLD_STOLEN.prefab";
    public const string WHEAT_STOLEN = BUILDING + "WHEAT_COLLECT/WHEAT_STOLEN.prefab";
    public const string MILK_STOLEN = BUILDING + "MILK_COLLECT/MILK_STOLEN.prefab";
    public const string MANA_STOLEN = BUILDING + "MANA/MANA_STOLEN.prefab";
    public const string GOLD_GLITTER = BUILDING + "GOLD_GLITTER/GOLD_GLITTER.prefab";
    public const string BUILDING_SMOKE = BUILDING + "BUILDING_SMOKE/BUILDING_SMOKE.prefab";
    public const string HUMAN_LABORATORY = BUILDING + "HUMAN_LABORATORY/HUMAN_LABORATORY.prefab";
    public const string FINISH_UPGRADE = BUILDING + "FINISH/FINISH.prefab";
    public const string FINISHI_BUILDING_SMALL = BUILDING + "BUILDING_FINISH/BUILDING_FINISH_SMALL.prefab";
    /// <summary>
    /// The medium size has no suffix in its file name, unlike small and large, so the three paths
    /// can't be derived from one pattern.
    /// </summary>
    public const string FINISHI_BUILDING_MEDIUM = BUILDING + "BUILDING_FINISH/BUILDING_FINISH.prefab";
    public const string FINISHI_BUILDING_LARGE = BUILDING + "BUILDING_FINISH/BUILDING_FINISH_LARGE.prefab";
    public const string BOOST = BUILDING + "BOOST/BOOST.prefab";
    public const string BOOST_SMALL = BUILDING + "BOOST/BOOST_Small.prefab";
    public const string BOOST_FLASH = BUILDING + "BOOST/BOOST_Flash.prefab";
    /// <summary>
    /// The file name is in mixed case, unlike that of BOOST_FLASH. The pool compares paths by exact
    /// case, so a path put together by hand must match it.
    /// </summary>
    public const string BOOST_FLASH_SMALL = BUILDING + "BOOST/Boost_Flash_Small.prefab";

    // Damage, fire and destruction of buildings.
    public const string BUILDING_CRASH = BUILDING + "BUILDING_CRASH/BUILDING_CRASH";
    public const string BUILDING_CRASH_STONE = BUILDING + "BUILDING_CRASH/BUILDING_CRASH_STONE";
    public const string BUILDING_CRASH_WOOD = BUILDING + "BUILDING_CRASH/BUILDING_CRASH_WOOD";
    public const string BUILDING_CRASH_STONE_AND_WOOD = BUILDING + "BUILDING_CRASH/BUILDING_CRASH_WOOD_STONE";
    public const string BUILDING_DAMAGE_STONE = BUILDING + "BUILDING_DAMEGE/BUILDING_DAMEGE_STONE";
    public const string BUILDING_DAMAGE_WOOD = BUILDING + "BUILDING_DAMEGE/BUILDING_DAMEGE_WOOD";
    public const string FIRE_BUILDING = BUILDING + "FIRE_BUILDING/FIRE_BUILDING.prefab";
    public const string FIRE_CASTLE = BUILDING + "FIRE_CASTLE/FIRE_CASTLE.prefab";
    public const string FIRE_WALL = BUILDING + "FIRE_WALL/FIRE_WALL.prefab";

    // Effects of defence buildings. In paths with two placeholders, {0} is the weapon and {1} a letter that depends on its level.
    public const string FIRE_SHELL = BUILDING + "{0}_{1}/{0}_{1}_Shell.prefab";
    public const string FIRE_SMOG = BUILDING + "{0}_{1}/{0}_{1}.prefab";
    /// <summary>
    /// All explosions share one folder, so here the placeholders only choose the file: X and a give
    /// EXPLOSION/X_a_Explosion.prefab.
    /// </summary>
    public const string FIRE_EXPLOSION = BUILDING + "EXPLOSION/{0}_{1}_Explosion.prefab";
    /// <summary>
    /// The letter only selects the folder. With X and b the result is X_b/X_Shot.prefab, so each
    /// lettered folder needs its own file of the same name.
    /// </summary>
    public const string FIRE_SHOT = BUILDING + "{0}_{1}/{0}_Shot.prefab";
    /// <summary>
    /// The folder letter is fixed to a, so only the weapon is filled in, and the same template
    /// results for every level: X gives X_a/X.prefab.
    /// </summary>
    public const string FIRE_TOGGLE = BUILDING + "{0}_a/{0}.prefab";
    public const string FIREARCHERTOWER_PILLAR = BUILDING + "FireArcherTower_a/FireArcherTower_Pillar.prefab";
    /// <summary>
    /// Already contains the letter a but lacks the .prefab ending, so unlike the pillar path above
    /// it isn't complete.
    /// </summary>
    public const string AIRDEFENCETOWER = BUILDING + "AirDefenceTower_a/AirDefenceTower_a";
    public const string MONUMENT_ATTACK = BUILDING + "MONUMENT/MONUMENT_Attack.prefab";
    public const string MONUMENT_EXPLOSION = BUILDING + "MONUMENT/MONUMENT_Explosion.prefab";
    public const string RAILGUN = BUILDING + "RAILGUN/RAILGUN.prefab";
    public const string RAILGUN_CHARGE = BUILDING + "RAILGUN/RAILGUN_CHARGE.prefab";
    public const string POISON_GAS = BUILDING + "POISON_GAS/POISON_GAS_{0}.prefab";
    /// <summary>
    /// Ends with an underscore, so the rest of the file name must be appended directly. It lies
    /// under the battle folder, unlike the other paths of this group.
    /// </summary>
    public const string BUF_FOUNTAIN_POISON = BATTLE + "BUF_FOUNTAIN_POISON/BUF_FOUNTAIN_POISON_";

    // Traps.
    public const string TRAP_START = BATTLE + "TRAP_START/TRAP_START.prefab";
    public const string TRAP_ANNULED = BATTLE + "TRAP_ANNULED/TRAP_ANNULED.prefab";
    public const string TRAP_BOMB = BATTLE + "TRAP_BOMB/TRAP_BOMB.prefab";
    public const string TRAP_BOMB_READY = BATTLE + "TRAP_BOMB/TRAP_BOMB_READY.prefab";
    /// <summary>
    /// The only trap path under the building folder. Code that picks out traps by the battle prefix
    /// would miss it.
    /// </summary>
    public const string TRAP_BOMB_FIRE = BUILDING + "TRAP_BOMB_FIRE/TRAP_BOMB_FIRE.prefab";
    public const string TRAP_STEAM = BATTLE + "TRAP_STEAM/TRAP_STEAM.prefab";
    public const string TRAP_SPIKE = BATTLE + "TRAP_SPIKE/TRAP_SPIKE.prefab";
    public const string TRAP_AMBUSH = BATTLE + "TRAP_AMBUSH/TRAP_AMBUSH.prefab";

    // Summoning, assault and death of units, and marks on the field.
    public const string SUMMON = BATTLE + "SUMMON/SUMMON.prefab";
    public const string SUMMON_LARGE = BATTLE + "SUMMON/SUMMON_LARGE.prefab";
    public const string ASSAULT_SMOKE = BATTLE + "ASSAULT/ASSAULT_SMOKE.prefab";
    public const string UNIT_DEATH = BATTLE + "UNIT_DEATH/UNIT_DEATH.prefab";
    public const string UNIT_DEATH_MACHINE = BATTLE + "UNIT_DEATH/UNIT_DEATH_MACHINE.prefab";
    public const string UNIT_DEATH_LARGE = BATTLE + "UNIT_DEATH/UNIT_DEATH_LARGE.prefab";
    public const string UNIT_DRAG = BATTLE + "UNIT_DRAG/UNIT_DRAG.prefab";
    public const string UNIT_LINK = BATTLE + "UNIT_LINK/UNIT_LINK.prefab";

    /// <summary>The circle that shows the range of a platoon's skill.</summary>
    public const string UNIT_AREA = BATTLE + "UNIT_LINK/UNIT_AREA.prefab";

    public const string TARGET = BATTLE + "TARGET/UNIT_TARGET.prefab";
    /// <summary>
    /// A separate template from TARGET and not a mode of it, so the pool keeps unused objects of
    /// the two apart.
    /// </summary>
    public const string TARGET_LOOP = BATTLE + "TARGET/UNIT_TARGET_LOOP.prefab";
    public const string FORECAST_UNIT_ASSALT = BATTLE + "FORECAST/FORECAST_UNIT_ASSALT.prefab";
    public const string FORECAST_ARROW = BATTLE + "FORECAST/FORECAST_ARROW.prefab";
    public const string FORECAST_ARROW_ELEPHANT = BATTLE + "FORECAST/FORECAST_ARROW_ELEPHANT.prefab";
    public const string FORECAST_LINE = BATTLE + "FORECAST/FORECAST_LINE_2.prefab";

    // Hits, and the projectiles of units.
    public const string HIT_EFFECT = BATTLE + "HIT_EFFECT/HIT_EFFECT.prefab";
    public const string HIT_EFFECT_SMOKE = BATTLE + "HIT_EFFECT/HIT_EFFECT_SMOKE.prefab";
    public const string HIT_CRITICAL_DAMAGE = BATTLE + "CRITICAL_DAMAGE/CRITICAL_DAMAGE.prefab";
    /// <summary>
    /// Borrows a template from the war elephant's folder, so moving or renaming that folder also
    /// affects blocked hits.
    /// </summary>
    public const string HIT_BLOCK_DAMAGE = UNIT + "WAR_ELEPHANT/WAR_ELEPHANT_DEFENCE.prefab";
    /// <summary>
    /// This and the next six constants have the same value. Their effects share one stack in the
    /// pool, and a switch statement can't have separate cases for them. To give one unit its own
    /// hit effect, change only its constant; changing the template itself alters all seven.
    /// </summary>
    public const string SOLDIER_HIT = UNIT + "SOLDIER/SOLDIER_HIT.prefab";
    public const string HEAVY_SOLDIER_HIT = UNIT + "SOLDIER/SOLDIER_HIT.prefab";
    public const string BANDIT_HIT = UNIT + "SOLDIER/SOLDIER_HIT.prefab";
    public const string CAVALRY_HIT = UNIT + "SOLDIER/SOLDIER_HIT.prefab";
    public const string HEAVE_CAVALRY_HIT = UNIT + "SOLDIER/SOLDIER_HIT.prefab";
    public const string MEDIC_HIT = UNIT + "SOLDIER/SOLDIER_HIT.prefab";
    public const string MAGE_HIT = UNIT + "SOLDIER/SOLDIER_HIT.prefab";
    public const string MAGE = UNIT + "MAGE/MAGE.prefab";
    public const string ARCHER = UNIT + "ARCHER/ARCHER.prefab";
    public const string ARCHER_HIT = UNIT + "ARCHER/ARCHER_HIT.prefab";
    public const string ARCHERY_CAVALRY = UNIT + "ARCHERY_CAVALRY/ARCHERY_CAVALRY.prefab";
    public const string ARCHERY_CAVALRY_HIT = UNIT + "ARCHERY_CAVALRY/ARCHERY_CAVALRY_HIT.prefab";
    public const string CATAPULT = UNIT + "CATAPULT/CATAPULT.prefab";
    public const string CATAPULT_HIT = UNIT + "CATAPULT/CATAPULT_HIT.prefab";
    public const string HEALER = UNIT + "HEALER/HEALER.prefab";
    public const string HEALER_HIT = UNIT + "HEALER/HEALER_HIT.prefab";
    public const string RAM_HIT = UNIT + "RAM/RAM_HIT.prefab";
    public const string WAR_ELEPHANT_HIT = UNIT + "WAR_ELEPHANT/WAR_ELEPHANT_HIT.prefab";

    // States of units, such as healing or poison.
    public const string BUF_HEAL = BATTLE + "BUF_HEAL/BUF_HEAL.prefab";
    /// <summary>
    /// Same path as BUF_HEAL, so EffectCreater can't tell the two apart on one owner. If a unit has
    /// one of each, GetStackCount returns 2 for either constant, and RemoveEffect without a target
    /// ends the older one, whichever state it belongs to.
    /// </summary>
    public const string BUF_REGENATE = BATTLE + "BUF_HEAL/BUF_HEAL.prefab";
    public const string BUF_POISON = BATTLE + "UNIT_POISON/UNIT_POISON.prefab";
    public const string BUF_ATTACK_RAISE = BATTLE + "BUF_ATTACK_RAISE/BUF_ATTACK_RAISE.prefab";
    public const string BUF_ATTACK_SPEED_RAISE = BATTLE + "BUF_ATTACK_SPEED_RAISE/BUF_ATTACK_SPEED_RAISE.prefab";
    public const string BERSERKER = UNIT + "BERSERKER/BERSERKER.prefab";
    public const string BERSERKER_ATTACK = UNIT + "BERSERKER/BERSERKER_ATTACK.prefab";
    public const string HEAVY_CAVALRY_ASSAULT = UNIT + "HEAVY_CAVALRY/HEAVY_CAVALRY_ASSAULT.prefab";
    public const string HEAVY_CAVALRY_ATTACK = UNIT + "HEAVY_CAVALRY/HEAVY_CAVALRY_ATTACK.prefab";

    // Spells, and the area of a general's ability.
    public const string MAGIC_HEAL = BATTLE + "MAGIC_HEAL/MAGIC_HEAL.prefab";
    public const string MAGIC_RAGE = BATTLE + "MAGIC_RAGE/MAGIC_RAGE.prefab";
    public const string MAGIC_FLARE = BATTLE + "MAGIC_FLARE/MAGIC_FLARE.prefab";
    public const string MAGIC_FREEZE = BATTLE + "MAGIC_FREEZE/MAGIC_FREEZE.prefab";
    public const string MAGIC_JUMP = BATTLE + "MAGIC_JUMP/MAGIC_JUMP.prefab";
    public const string HQ_RAGE_CIRCLE = BATTLE + "HQ_RAGE/HQ_RAGE_CIRCLE.prefab";
    public const string HQ_RAGE_FAN = BATTLE + "HQ_RAGE/HQ_RAGE_FAN.prefab";
    public const string HQ_RAGE_STRAIGHT = BATTLE + "HQ_RAGE/HQ_RAGE_STRAIGHT.prefab";
    /// <summary>
    /// The debuff areas lie in the HQ_RAGE folder too, and only the file name distinguishes them
    /// from the rage areas.
    /// </summary>
    public const string HQ_DEBUF_CIRCLE = BATTLE + "HQ_RAGE/HQ_Debuf_CIRCLE.prefab";
    public const string HQ_DEBUF_FAN = BATTLE + "HQ_RAGE/HQ_Debuf_FAN.prefab";
    public const string HQ_DEBUF_STRAIGHT = BATTLE + "HQ_RAGE/HQ_Debuf_STRAIGHT.prefab";
    /// <summary>
    /// Comes from the tutorial panel's folder in the UI, so a change to the battle folder affects
    /// HQ_RAGE_FAN but not this variant.
    /// </summary>
    public const string HQ_RAGE_FAN_TUTORIAL = TUTORIAL + "Tutorial_RAGE_FAN.prefab";
    public const string HQ_RAGE_STRAIGHT_TUTORIAL = TUTORIAL + "Tutorial_RAGE_STRAIGHT.prefab";

    // Skills and their cut-ins.
    public const string SKILL_ROOT = SKILL;
    public const string SKILL_DOWN = SKILL + "SKILL_DOWN.prefab";
    public const string SKILL_CUTIN_ROOT = UI + "SkillCutin/";
    /// <summary>
    /// Spells the folder out instead of using SKILL_CUTIN_ROOT, as do the next two. If the folder
    /// moves, all four constants must be changed together.
    /// </summary>
    public const string SKILL_CUTIN_COMMON = UI + "SkillCutin/skill_cutin_common.prefab";
    public const string SKILL_CUTIN_NORMAL = UI + "SkillCutin/skill_cutin_normal.prefab";
    public const string SKILL_CUTIN_SKILLNAME = UI + "SkillCutin/skill_cutin_skillname.prefab";

    // The UI.
    public const string GET_POWER_BALL_SMALL = BUILDING + "GET_POWER/GET_POWER_BALL_SMALL_UI.prefab";
    public const string GET_POWER_BALL_MIDDLE = BUILDING + "GET_POWER/GET_POWER_BALL_MIDDLE_UI.prefab";
    public const string GET_POWER_BALL_LARGE = BUILDING + "GET_POWER/GET_POWER_BALL_LARGE_UI.prefab";
    public const string GET_POWER_FLASH_GAUGE = UI + "GetPower/get_power_flash_gauge.prefab";
    public const string GET_BONUS_BALL = BUILDING + "GET_BONUS/GET_BONUS_BALL_UI.prefab";
    public const string GET_STAR_50 = UI + "battle_star_get_50.prefab";
    public const string GET_STAR_100 = UI + "battle_star_get_100.prefab";
    public const string GET_STAR_CASTLE = UI + "battle_star_get_castle.prefab";
    public const string BATTLE_COUNTDOWN = UI + "battle_count_down.prefab";
    public const string BATTLE_START = UI + "battle_start.prefab";
    /// <summary>
    /// A folder, whereas BATTLE_START is a complete path to a file beside it. Append a file name to
    /// this one only.
    /// </summary>
    public const string BATTLE_START_ROOT = UI + "BattleStart/";
    public const string MAX_CARD_COUNT_EXPEND = UI + "extension_effect.prefab";
}
