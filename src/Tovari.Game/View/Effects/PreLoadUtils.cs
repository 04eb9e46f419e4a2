using System.Collections;
using System.Diagnostics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Lays ready everything that a battle will show, a little in each frame, so that no shot has to wait for its picture. The
/// battle begins when all of it is there.
/// </summary>
public static partial class PreLoadUtils
{
    /// <summary>Milliseconds of a frame.</summary>
    private const long limit = 33;

    /// <param name="attacker">His team fights, and his reinforcements may come.</param>
    public static IEnumerator PreLoadBattle(FieldComponent fieldComp, Player attacker, Team team)
    {
        var (field, sw) = (fieldComp.Field, Stopwatch.StartNew());
        var reinforcements = attacker.GetAvailableReinforcementContents();
        var barracks = field.AliveMapElements.OfType<IBarrack>().Where(static barrack => barrack.HasCard)
            .Select(static barrack => new Pair<Card, int>(barrack.Card!, barrack.SummonCount)).ToList();
        yield return PreLoadFX(CreateCommonTable(), sw);
        yield return PreLoadFX(CreateBuildingTable(field), sw);
        yield return PreLoadFX(CreateUnitTable(team.CardList, reinforcements, barracks), sw);
        fieldComp.LoadRubblePrefab();
        yield return Pace(team.CardList, PreLoadPictures, sw);
        yield return Pace(reinforcements.Concat(barracks), static content => UnitComponent.PreLoadUnitSprites(content.t1.Type), sw);
        if (fieldComp.SceneObject.GetComponent<UnitBuilder>() is { } builder)
            yield return Pace(Enumerable.Range(0, team.CardList.Sum(static card => card.Type.UnitTotalCount)), _ => builder.PreLoadUnitObject(), sw);
        var general = team.GetGeneral(attacker).Type;
        GeneralTextureManager.Instance.GetTextureDataSetCache(general);
        if (FXPrefabPathsExtention.GetAbilityEffectPath(general.HqAbilityType) is { Length: > 0 } area)
            FXPool.PreLoad(area, 1);
        while (fieldComp.Exists() && fieldComp.IsLoadingMapElements)
            yield return null;
        SettleMemory();
    }

    /// <summary>
    /// Everything that was loaded counts as lasting from now on. Else the first clean-ups of memory during the battle would go through
    /// all of it, and be felt.
    /// </summary>
    private static void SettleMemory()
    {
        for (var generation = 0; generation < GC.MaxGeneration; generation++)
            GC.Collect();
    }

    private static IEnumerator PreLoadFX(Dictionary<string, int> table, Stopwatch sw) =>
        Pace(table, static entry => FXPool.PreLoad(entry.Key, entry.Value), sw);

    private static void PreLoadPictures(Card card)
    {
        UnitComponent.PreLoadUnitSprites(card.Type);
        if (card.Type.SkillType() is not { } skill)
            return;
        // Cut-ins show the card large.
        UnitTextureManager.Instance.CacheUnitTextureData(card.Type);
        if (skill.InvokeEffectId.Length > 0)
            Resources2.LoadPrefab($"{FXPrefabPaths.SKILL_CUTIN_ROOT}{skill.InvokeEffectId}.prefab", allowNull: true);
    }

    /// <summary>At least one piece of work in a frame, and as many as there is time for.</summary>
    private static IEnumerator Pace<T>(IEnumerable<T> work, Action<T> execute, Stopwatch sw)
    {
        var start = sw.ElapsedMilliseconds;
        foreach (var piece in work)
        {
            execute(piece);
            if (sw.ElapsedMilliseconds - start <= limit)
                continue;
            yield return null;
            start = sw.ElapsedMilliseconds;
        }
    }
}
