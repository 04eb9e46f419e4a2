using Velmora.RaidBossEvent;

namespace Tovari.Content;

/// <summary>Reads the forts of raids, with the scores for their grades.</summary>
internal sealed class RaidBossForts() : MasterReader(nameof(RaidBossEventStageType))
{
    public override void Clear() => Master<RaidBossEventStageType>.ForceClearAll();

    protected override void Read(MasterEntry entry, ContentFile file, MasterRegistry book)
    {
        var fort = ObjectWriter.Fill(new RaidBossEventStageType(), entry);
        EventGrades.Read(entry, fort.GradeInfo.Set);
        book.Add(fort.Id, fort, entry);
    }
}

/// <summary>Reads a table whose records are stored inside a raid.</summary>
internal abstract class RaidBossPart(string name) : EventTableReader<RaidBossEventMaster>(name, "EventId");

internal sealed class RaidBossCards() : RaidBossPart("RaidBossEventSpecialCard")
{
    protected override void Read(MasterEntry entry, RaidBossEventMaster owner, MasterRegistry book) =>
        ReadSpecialCard(entry, Master<RaidBossEventStageType>.GetList().Where(fort => fort.EventId == owner.Id).Select(static fort => fort.BonusSettings));
}

internal sealed class RaidBossPrizes() : RaidBossPart("RaidBossEventPrize")
{
    private enum Earning
    {
        Points,
        TotalScoreRank,
    }

    protected override void Read(MasterEntry entry, RaidBossEventMaster owner, MasterRegistry book)
    {
        if (entry.Require<Earning>("For") == Earning.Points)
            ReadPointPrize(entry, owner.PointPrizes);
        else
            ReadRankPrize(entry, owner.TotalPointRankingPrizes);
    }
}

/// <summary>Reads the items that players can win by defeating a map.</summary>
internal sealed class RaidBossSpoils() : EventTableReader<RaidBossEventMapType>("RaidBossEventDropItem", "MapTypeId")
{
    protected override void Read(MasterEntry entry, RaidBossEventMapType owner, MasterRegistry book) => owner.DropItems.Add(new DropItem
    {
        Ratio = entry.Require<int>("Ratio"),
        RandomItemSet = [.. entry.Require<ItemSet[]>("AnyOf") ?? []],
    });
}
