/*
 * Ends the wait for the next reinforcement request by backdating the castle's last request, for a
 * gem price based on the time left. A switch on the reload type picks the handler, which returns
 * the value stored in Result. Too few gems give false rather than an exception, whereas a missing
 * castle or an unknown type throws.
 */
namespace Tovari;

public enum ReloadTimeType : byte
{
    RequestReinforcement,
}

/// <summary>Lets the player request reinforcements again without waiting. Costs gems.</summary>
[WireType]
public class FinishReloadTimeCommand : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public ReloadTimeType ReloadType { get; set; }

    /// <summary>Whether the waiting time is over. Also true, without payment, if it had already ended.</summary>
    public bool Result { get; set; }

    public bool IsModifiedPlayer => true;

    public void Execute(Player player) => Result = ReloadType switch
    {
        ReloadTimeType.RequestReinforcement => ExecuteForRequestReinforcement(player),
        _ => throw new InvalidOperationException("Unexpected type :: " + ReloadType),
    };

    private static bool ExecuteForRequestReinforcement(Player player)
    {
        var castle = player.Field.GetAnyMapElement<ReinforcementCastle>()
            ?? throw new InvalidOperationException("Can't end the waiting time before the next reinforcement request: the player has no reinforcement castle.");
        var now = TimeService.CommandTime;
        var remaining = castle.GetAvailableRequestTime()!.Value - now;
        // A wait that has run out leaves before the price is calculated, so neither the gems nor
        // the request date change.
        if (remaining <= TimeSpan.Zero)
            return true;

        // The cast drops fractions of a second: 90.9 seconds left are priced as 90.
        var price = ConversionUtils.TimeToGems((int)(remaining.Ticks / TimeSpan.TicksPerSecond));
        var gems = player.Resources.GetResourceByType(ResourceType.Gems)!;
        if (!gems.CanAfford(price))
            return false;
        var spent = gems.Subtract(price, ResourceChangeReason.INSTANT_FINISH_REINFORCE_WAIT, "::援軍要請待ち時間の時間短縮に使用", $"援軍要請 短縮時間【{remaining}】");
        // Dates the last request one full REQUEST_SPAN before the command time, so that the span
        // has just elapsed.
        castle.LastRequestDate = TimeService.ConvertFromUtc(now - ReinforcementCastle.REQUEST_SPAN);
        PlayStatistics.Instance.ReportUsedGems(spent, "");
        return true;
    }
}
