using Velmora;

namespace Tovari;

/// <summary>Calculates how many construction tickets finish the work on an element immediately.</summary>
public static class ConstructionTimeTicketExtension
{
    /// <summary>Returns the player's tickets or, if he never had any, an empty stack that isn't part of his items.</summary>
    public static ConstructionTimeTicket GetConstructionTimeTicket(this ItemBox itemBox) =>
        itemBox.GetItemList(ItemBox.CategoryType.ConstructionTimeTicket).OfType<ConstructionTimeTicket>().FirstOrDefault()
        ?? new ConstructionTimeTicket(Master<ConstructionTimeTicketType>.GetList()[0].Id, 0);

    /// <summary>Returns whether there are enough tickets to finish the element.</summary>
    /// <param name="cost">Number of tickets to spend, at most as many as the player has.</param>
    public static bool CanInstantCompete(this ConstructionTimeTicket ticket, MapElement elem, out int cost)
    {
        var needed = CalculateShortCutCostInternal(elem);
        cost = Math.Min(needed, ticket.Number);
        return ticket.Number >= needed;
    }

    /// <summary>Returns how many tickets finish the element. Because of the added second, exactly one hour costs two tickets, not one.</summary>
    public static int CalculateShortCutCostInternal(MapElement elem) => elem.IsCompleted()
        ? 0
        : CalculateShortCutCostInternal((int)(elem.GetRemainingBuildTime().Ticks / TimeSpan.TicksPerSecond) + 1);

    public static int CalculateShortCutCostInternal(int totalSeconds) =>
        (totalSeconds + ConstructionTimeTicket.SHORTCUT_SECONDS - 1) / ConstructionTimeTicket.SHORTCUT_SECONDS;
}
