using System.Collections;
using System.Diagnostics;

namespace Tovari;

/// <summary>Lays ready what a battle will show, a little in each frame, so that no shot has to wait for its picture.</summary>
public static class PreLoadUtils
{
    /// <summary>Milliseconds of a frame.</summary>
    private const long LIMIT = 33;

    private const int MAX_PER_PATH = 5;

    /// <param name="team">Whose units come from outside.</param>
    public static IEnumerator PreLoadBattleEffects(Field field, List<Card> team)
    {
        var counts = new Dictionary<string, int>();
        foreach (var element in field.AliveMapElements)
            CountBuilding(counts, element);
        foreach (var card in team)
            CountUnits(counts, card.Type);
        var watch = Stopwatch.StartNew();
        foreach (var (path, count) in counts)
        {
            FXPool.PreLoad(path, Math.Min(count, MAX_PER_PATH));
            if (watch.ElapsedMilliseconds <= LIMIT)
                continue;
            yield return null;
            watch.Restart();
        }
    }

    private static void CountBuilding(Dictionary<string, int> counts, MapElement element)
    {
        if (element is not DefenceBuilding)
            return;
        if (element is Cannon or Mortar or TovariMortar or AirDefenceMissile or SpearLauncher)
            Add(counts, BuildingEffectCreater.GetFireFXPrefabPath(element, "Effects/Building/{0}_{1}/{0}_{1}_Shell.prefab"), 1);
        if (BuildingEffectCreater.TryGetExplosionPath(element, out var explosion))
            Add(counts, explosion, 1);
    }

    private static void CountUnits(Dictionary<string, int> counts, CardType type)
    {
        var count = type.UnitTotalCount;
        Add(counts, UnitEffectCreater.GetSummonPath(type), count);
        Add(counts, UnitEffectCreater.GetDeathPath(type), count);
        if (UnitEffectCreater.GetAttackPath(type) is { } attack)
            Add(counts, attack, count);
        if (UnitEffectCreater.GetHitPath(type) is { } hit)
            Add(counts, hit, count);
        foreach (var id in (type.SkillType()?.EffectConditions ?? []).SelectMany(static condition => condition.EffectIds.Values))
        {
            if (SkillEffectCondition.IsNormalEffectId(id))
                Add(counts, SkillEffectComponent.GetSkillEffectPrefabPath(id), 1);
        }
    }

    private static void Add(Dictionary<string, int> counts, string path, int count) => counts[path] = counts.GetValueOrDefault(path) + count;
}
