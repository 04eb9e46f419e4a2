using Velmora;

namespace Tovari;

/// <summary>What tickets can do for a construction.</summary>
public static class ConstructionTimeTicketExtension
{
    /// <summary>The player's tickets, or an empty stack that isn't his.</summary>
    public static ConstructionTimeTicket GetConstructionTimeTicket(this ItemBox itemBox) =>
        itemBox.GetItemList(ItemBox.CategoryType.ConstructionTimeTicket).OfType<ConstructionTimeTicket>().FirstOrDefault()
        ?? new ConstructionTimeTicket(Master<ConstructionTimeTicketType>.GetList()[0].Id, 0);

    /// <summary>Whether there are enough tickets to finish the element.</summary>
    /// <param name="cost">How many to spend.</param>
    public static bool CanInstantCompete(this ConstructionTimeTicket ticket, MapElement elem, out int cost)
    {
        var needed = CalculateShortCutCostInternal(elem);
        cost = Math.Min(needed, ticket.Number);
        return ticket.Number >= needed;
    }

    /// <summary>The tickets that finish the element. The second that has begun counts, so a full hour takes two.</summary>
    public static int CalculateShortCutCostInternal(MapElement elem) => elem.IsCompleted()
        ? 0
        : CalculateShortCutCostInternal((int)(elem.GetRemainingBuildTime().Ticks / TimeSpan.TicksPerSecond) + 1);

    public static int CalculateShortCutCostInternal(int totalSeconds) =>
        (totalSeconds + ConstructionTimeTicket.SHORTCUT_SECONDS - 1) / ConstructionTimeTicket.SHORTCUT_SECONDS;
}
