/*
 * Turns rows about raids into game objects. Forts become masters of their own, while special
 * cards, prizes and drop items are added to objects that already exist. The table readers receive
 * the owner of each row and change it in place. Forts must be read before the special cards, which
 * find them by their event.
 */
using Velmora.RaidBossEvent;

namespace Tovari.Content;

/// <summary>Reads the forts of raids, with the scores for their grades.</summary>
internal sealed class RaidBossForts() : MasterReader(nameof(RaidBossEventStageType))
{
    public override void Clear() => Master<RaidBossEventStageType>.ForceClearAll();

    protected override void Read(MasterEntry entry, ContentFile file, MasterRegistry registry)
    {
        var fort = ObjectWriter.Fill(new RaidBossEventStageType(), entry);
        EventGrades.Read(entry, fort.GradeInfo.Set);
        registry.Add(fort.Id, fort, entry);
    }
}

/// <summary>Reads a table whose rows belong to raids.</summary>
internal abstract class RaidBossTableReader(string name) : EventTableReader<RaidBossEventMaster>(name, "EventId");

internal sealed class RaidBossSpecialCards() : RaidBossTableReader("RaidBossEventSpecialCard")
{
    /// <summary>
    /// The bonus goes into the settings of each fort whose EventId matches the owner, so an event
    /// with three forts passes on three settings.
    /// </summary>
    protected override void Read(MasterEntry entry, RaidBossEventMaster owner, MasterRegistry registry) =>
        ReadSpecialCardBonus(entry, Master<RaidBossEventStageType>.GetList().Where(fort => fort.EventId == owner.Id).Select(static fort => fort.BonusSettings));
}

internal sealed class RaidBossPrizes() : RaidBossTableReader("RaidBossEventPrize")
{
    private enum PrizeCondition
    {
        Points,
        TotalScoreRank,
    }

    protected override void Read(MasterEntry entry, RaidBossEventMaster owner, MasterRegistry registry)
    {
        // The words in the "For" column are the names of the enum members.
        if (entry.Require<PrizeCondition>("For") == PrizeCondition.Points)
            ReadPointPrize(entry, owner.PointPrizes);
        else
            ReadRankPrize(entry, owner.TotalPointRankingPrizes);
    }
}

/// <summary>Reads the items that players can win on a map.</summary>
internal sealed class RaidBossDropItems() : EventTableReader<RaidBossEventMapType>("RaidBossEventDropItem", "MapTypeId")
{
    /// <summary>
    /// Each row appends one drop, so several rows for a map add up. If AnyOf yields null, the set
    /// is empty.
    /// </summary>
    protected override void Read(MasterEntry entry, RaidBossEventMapType owner, MasterRegistry registry) => owner.DropItems.Add(new DropItem
    {
        Ratio = entry.Require<int>("Ratio"),
        RandomItemSet = [.. entry.Require<ItemSet[]>("AnyOf") ?? []],
    });
}
