/*
 * Looks up the element at the position, charges the gem price that the element itself reports, and
 * then completes it on the spot. An empty position throws, but a lack of gems only sets Result to
 * false and leaves element and gems as they were.
 */
namespace Tovari;

/// <summary>Skips the remaining time of a construction, an upgrade or the removal of an obstacle. Costs gems.</summary>
[WireType]
public class FinishUpgradeCommand : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public int Position { get; set; }

    public MapType MapType { get; set; }

    public int SubId { get; set; }

    public int Level { get; set; }

    /// <summary>Whether the player had enough gems.</summary>
    public bool Result { get; private set; }

    public bool IsModifiedPlayer => true;

    public void Execute(Player player)
    {
        var element = player.Field.GetMapElement(Position) ?? throw new VokCommonException("座標に対象の施設が存在しません。");
        var cost = element.GetInstantCompletionCost();
        var gems = player.Resources.Gems!;
        Result = gems.CanAfford(cost);
        if (!Result)
            return;
        // Only the reason recorded for the spent gems depends on this choice; price and completion
        // work alike for obstacles and buildings.
        var reason = element.BuildingType == VKBuildingType.ObstacleType
            ? ResourceChangeReason.FINISH_REMOVE_OBSTACLE
            : ResourceChangeReason.FINISH_BUILD;
        // The saved time in the text comes from BuildCompleteTime, so it is put together while the
        // work is still pending.
        var spent = gems.Subtract(cost, reason, $"::建物建築・アップグレードの即時完了に使用({element})",
            $"{element} 短縮時間【{element.BuildCompleteTime - TimeService.CommandTime}】");
        element.InstantlyComplete(false);
        PlayStatistics.Instance.ReportUsedGems(spent, StatisticsNames.GetAppsFlyerName(element));
    }
}
