using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Loads effects, pictures and units before a battle starts, spread over many frames. Loading them during the battle would cause delays.
/// </summary>
public static class PreLoadUtils
{
    /// <summary>Intended length of a frame during loading, in milliseconds.</summary>
    private const long limit = 33;

    /// <param name="attacker">The player whose reinforcements and general are loaded.</param>
    public static IEnumerator PreLoadBattle(FieldComponent fieldComp, Player attacker, Team team)
    {
        // Waits until the map elements are loaded: both loads at the same time would make the frames longer.
        while (fieldComp.IsLoadingMapElements)
        {
            yield return null;
            if (!fieldComp.Exists())
                yield break;
        }
        var (field, budget) = (fieldComp.Field, new FrameBudget(limit));
        var reinforcements = attacker.GetAvailableReinforcementContents();
        var barracks = field.AliveMapElements.OfType<IBarrack>().Where(static barrack => barrack.HasCard)
            .Select(static barrack => new Pair<Card, int>(barrack.Card!, barrack.SummonCount)).ToList();
        yield return PreLoadFX(budget, CountCommonEffects());
        yield return PreLoadFX(budget, CountBuildingEffects(field));
        yield return PreLoadFX(budget, CountUnitEffects(team.CardList, reinforcements, barracks));
        fieldComp.LoadRubblePrefab();
        yield return RunWithinBudget(budget, team.CardList, PreLoadPictures);
        yield return RunWithinBudget(budget, reinforcements.Concat(barracks), static content => UnitComponent.PreLoadUnitSprites(content.t1.Type));
        if (fieldComp.SceneObject.GetComponent<UnitBuilder>() is { } builder)
            yield return RunWithinBudget(budget, Enumerable.Range(0, team.CardList.Sum(static card => card.Type.UnitTotalCount)), _ => builder.PreLoadUnitObject());
        var general = team.GetGeneral(attacker).Type;
        GeneralTextureManager.Instance.CacheTextureDataSet(general);
        if (FXPrefabPathsExtention.GetAbilityEffectPath(general.HqAbilityType) is { Length: > 0 } area)
            FXPool.PreLoad(area, 1);
        yield return MoveToOldestGeneration();
    }

    /// <summary>
    /// Moves all loaded objects to the oldest generation of the garbage collector. Otherwise the first collections during the battle would check all
    /// of them and cause a noticeable delay. Objects that are already in the oldest generation aren't checked here.
    /// </summary>
    private static IEnumerator MoveToOldestGeneration()
    {
        for (var generation = 0; generation < GC.MaxGeneration; generation++)
        {
            // Only one collection per frame, to keep the frames short.
            yield return null;
            GC.Collect(generation);
        }
    }

    private static IEnumerator PreLoadFX(FrameBudget budget, Dictionary<string, int> table) =>
        // Creates the effects one by one, because hundreds of the same kind at once would make a frame too long.
        RunWithinBudget(budget, table.SelectMany(static entry => Enumerable.Range(1, entry.Value), static (entry, count) => (Path: entry.Key, Count: count)),
            static effect => FXPool.PreLoad(effect.Path, effect.Count));

    private static void PreLoadPictures(Card card)
    {
        UnitComponent.PreLoadUnitSprites(card.Type);
        if (card.Type.SkillType() is not { } skill)
            return;
        // Needed because cut-ins show a large picture of the card.
        UnitTextureManager.Instance.CacheUnitTextureData(card.Type);
        if (skill.InvokeEffectId.Length > 0)
            Resources2.LoadPrefab($"{FXPrefabPaths.SKILL_CUTIN_ROOT}{skill.InvokeEffectId}.prefab", allowNull: true);
    }

    /// <summary>Executes at least one item of the work per frame, and more while there is time.</summary>
    private static IEnumerator RunWithinBudget<T>(FrameBudget budget, IEnumerable<T> work, Action<T> execute)
    {
        foreach (var item in work)
        {
            execute(item);
            if (budget.IsSpent)
                yield return null;
        }
    }

    // Limits for the number of effects of one kind that are created in advance. If more are needed during the battle, they are created then.

    private const int MAX_DAMAGE_EFFECTS = 5;
    private const int MAX_CRASH_EFFECTS = 3;
    private const int MAX_OTHER_EFFECTS = 2;
    private const int NO_MAX = -1;

    /// <summary>Returns how many effects of each kind to create in advance, by path.</summary>
    private static Dictionary<string, int> CountCommonEffects() => new()
    {
        [FXPrefabPaths.HIT_CRITICAL_DAMAGE] = 5,
        [FXPrefabPaths.ARCHER_HIT] = 3,
        [FXPrefabPaths.UNIT_DRAG] = 1,
        [FXPrefabPaths.FORECAST_LINE] = 1,
        [FXPrefabPaths.FORECAST_UNIT_ASSALT] = 1,
        [FXPrefabPaths.TARGET_LOOP] = 1,
    };

    private static Dictionary<string, int> CountBuildingEffects(Field field)
    {
        var table = new Dictionary<string, int>
        {
            [FXPrefabPaths.GOLD_STOLEN] = 3, [FXPrefabPaths.WHEAT_STOLEN] = 3, [FXPrefabPaths.MILK_STOLEN] = 3, [FXPrefabPaths.FIRE_BUILDING] = 1,
        };
        foreach (var element in field.AliveMapElements)
        {
            var damage = BuildingDamageEffectTypeExtension.GetDamageEffectPath(BuildingDamageEffectTypeExtension.GetDamageEffectType(element));
            if (damage != "")
                TryAdd(table, damage, 1, MAX_DAMAGE_EFFECTS);
            var crash = BuildingDamageEffectTypeExtension.GetCrashEffectPath(BuildingDamageEffectTypeExtension.GetCrashEffectType(element));
            if (crash != "")
                TryAdd(table, crash, 1, MAX_CRASH_EFFECTS);
            TryAdd(table, BuildingEffectCreater.GetFirePath(element), 1, NO_MAX);
            if (BuildingEffectCreater.TryGetPowerBallPath(element.SkillPowerEffectType, out var ball))
                TryAdd(table, ball, 1, 1);
            foreach (var path in BuildingData.GetOrDefault(element).Effects)
                TryAdd(table, path, 1, 1);
            AddWeaponEffects(table, element);
            if (EffectCreater.NeedHitEffectSmoke(element))
                TryAdd(table, FXPrefabPaths.HIT_EFFECT_SMOKE, 1, MAX_OTHER_EFFECTS);
        }
        return table;
    }

    private static void AddWeaponEffects(Dictionary<string, int> table, MapElement element)
    {
        var buildingData = BuildingData.GetOrDefault(element);
        if (buildingData.Shells > 0)
            TryAdd(table, BuildingEffectCreater.GetFireFXPrefabPath(element, FXPrefabPaths.FIRE_SHELL), buildingData.Shells, NO_MAX);
        if (BuildingEffectCreater.TryGetSmogEffectPath(element, out var smoke))
            TryAdd(table, smoke, buildingData.Smoke, NO_MAX);
        if (BuildingEffectCreater.TryGetExplosionPath(element, out var explosion))
            TryAdd(table, explosion, buildingData.Explosions, NO_MAX);
        if (element.MapType == MapType.SpearLauncher)
        {
            TryAdd(table, BuildingEffectCreater.GetFireFXPrefabPath(element, FXPrefabPaths.FIRE_SHOT), 1, NO_MAX);
            TryAdd(table, FXPrefabPaths.BUF_POISON, 3, NO_MAX);
        }
        else if (element.MapType == MapType.Fountain)
        {
            TryAdd(table, string.Format(FXPrefabPaths.POISON_GAS, element.GetModelLevel() - 1), 1, NO_MAX);
            TryAdd(table, FXPrefabPaths.SKILL_DOWN, 1, MAX_OTHER_EFFECTS);
        }
    }

    private static Dictionary<string, int> CountUnitEffects(List<Card> cards, List<Pair<Card, int>> reinforcements, List<Pair<Card, int>> barracks)
    {
        var (table, team) = (new Dictionary<string, int>(), cards.ConvertAll(static card => new Pair<Card, int>(card, card.Type.UnitTotalCount)));
        var all = team.Concat(reinforcements).Concat(barracks).ToList();
        foreach (var (card, count) in all)
        {
            if (UnitEffectCreater.GetAttackEffectPath(card.Type) is { } attack)
                TryAdd(table, attack, count, NO_MAX);
            if (UnitEffectCreater.GetHitEffectPath(card.Type) is { } hit)
                TryAdd(table, hit, count, NO_MAX);
        }
        foreach (var (card, count) in team)
            AddPlatoonEffects(table, card, count);
        // Enough for the case that all units of the largest platoon are destroyed at the same time.
        foreach (var deaths in all.GroupBy(static content => UnitEffectCreater.GetDeathEffectPath(content.t1.Type)))
            TryAdd(table, deaths.Key, deaths.Max(static content => content.t2), NO_MAX);
        var assaultUnitCount = Math.Max(
            team.Where(static content => content.t1.IsAssault).Sum(static content => content.t2),
            reinforcements.Where(static content => content.t1.IsAssaultOnReinforece).Sum(static content => content.t2));
        TryAdd(table, FXPrefabPaths.ASSAULT_SMOKE, assaultUnitCount, NO_MAX);
        if (AssaultSkillLogic.GetAssaultSkillType() is { } assault)
            TryAdd(table, assault, assaultUnitCount);
        var largest = all.Count == 0 ? 0 : all.Max(static content => content.t2);
        TryAdd(table, FXPrefabPaths.HIT_EFFECT, largest, NO_MAX);
        TryAdd(table, FXPrefabPaths.TARGET, largest, NO_MAX);
        var widest = cards.Count == 0 ? 0 : cards.Max(static card => card.Type.UnitCountPerLine);
        TryAdd(table, FXPrefabPaths.FORECAST_ARROW, ForecastUnitAssaltComponent.GetBaseForecastArrowCount(widest), NO_MAX);
        return table;
    }

    /// <summary>Adds the effects for a platoon of the team, such as those of its summoning and its skill.</summary>
    private static void AddPlatoonEffects(Dictionary<string, int> table, Card card, int count)
    {
        var summon = UnitEffectCreater.NeedLargeSummon(card.Type) ? FXPrefabPaths.SUMMON_LARGE : FXPrefabPaths.SUMMON;
        foreach (var path in (ReadOnlySpan<string>)[summon, FXPrefabPaths.UNIT_LINK])
            table[path] = Math.Max(table.GetValueOrDefault(path), count);
        // The secondary ability of war elephants is a defence that blocks weak hits.
        if (card.Type.Branch == CardBranch.WarElephant && card.SubAbilityValue > 0)
            TryAdd(table, FXPrefabPaths.HIT_BLOCK_DAMAGE, count, NO_MAX);
        if (card.Type.SkillType() is not { } skill)
            return;
        TryAdd(table, skill, count);
        if (skill.HasSkillLogicType(SkillLogicType.AssaultRangeDamage))
            table[FXPrefabPaths.FORECAST_ARROW_ELEPHANT] = Math.Max(table.GetValueOrDefault(FXPrefabPaths.FORECAST_ARROW_ELEPHANT), count);
    }

    private static void TryAdd(Dictionary<string, int> table, SkillType skill, int unitCount)
    {
        if (skill.SkillLogicType == SkillLogicType.MultipleLogic)
        {
            foreach (var child in MultipleEffectSkillLogic.GetChildSkillTypes(skill))
                TryAdd(table, child, unitCount);
            return;
        }
        foreach (var condition in skill.EffectConditions)
        {
            foreach (var (type, id) in condition.EffectIds)
            {
                if (!SkillEffectCondition.IsNormalEffectId(id))
                    continue;
                var steps = condition.IsVariableEffect(type) ? condition.EffectIdStep?.Count ?? 0 : 0;
                IEnumerable<string> ids = steps == 0 ? [id] : Enumerable.Range(0, steps).Select(step => $"{id}_{step}");
                foreach (var path in ids.Select(SkillEffectComponent.GetSkillEffectPrefabPath))
                    TryAdd(table, path, unitCount, Math.Max(table.GetValueOrDefault(path), Math.Min(condition.MaxCount(type), unitCount)));
            }
        }
    }

    /// <summary>Increases the number of effects to create, up to <paramref name="max"/>.</summary>
    private static void TryAdd(Dictionary<string, int> table, string path, int value, int max)
    {
        var count = table.GetValueOrDefault(path) + value;
        table[path] = max == NO_MAX ? count : Math.Min(count, max);
    }
}
