using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>The catalogue of raid boss events. Each event is an area that contains the forts of all its map types.</summary>
public class RaidBossEventStoryData : MainStoryData
{
    private const int NONE = -1;

    public override CampaignData.StageCategory Category => CampaignData.StageCategory.RaidBossEvent;

    /// <summary>False, because raid battles cost a special resource instead of wheat.</summary>
    public override bool IsNeedBattleCost => false;

    public override string StageIdToFilename(int id) => $"Masters/RaidBossEventPlayer/{GetStageById(id).areaId}/s{id}.bytes";

    /// <summary>Always −1, because players select the next fort on the map.</summary>
    public override int GetNextStageId(int stageId) => NONE;

    public override IEnumerable<IEventMaster>? GetReleasedList(Player player) => RaidBossEventMaster.GetReleasedList(player);

    public override IEnumerable<ScrollItemInfo> GetScrollItemInfoList(Player player) => (RaidBossEventMaster.GetReleasedList(player) ?? [])
        .Select(raid => new ScrollItemInfo(
            ScrollItemInfo.ItemType.RaidBossEvent, raid, raid.ReleaseDate, raid.EndDate, raid.Id, RaidBossEventMaster.CanParticipate(player)));

    protected override IEnumerable<(IStoryChapter Chapter, DateTime ReleaseDateTime, DateTime? CloseDateTime)> GetChapters() =>
        Master<RaidBossEventMaster>.GetList().Select(static raid => ((IStoryChapter)raid, raid.ReleaseDate, (DateTime?)raid.CloseDate));
}
