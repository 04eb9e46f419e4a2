using Tovari;

namespace Velmora;

/// <summary>Takes one hour off a construction.</summary>
public class ConstructionTimeTicket(int typeId, int number) : Item<ConstructionTimeTicketType>(typeId, number)
{
    private const int SECONDS = 3600;

    public override ItemBox.CategoryType CategoryType => ItemBox.CategoryType.ConstructionTimeTicket;

    public override string ItemName => Type.Name ?? "";

    public override string Flavor => Type.Flavor ?? "";

    public override string TexturePath => UIUtils.TexturePath(Type);

    public static TimeSpan GetTotalShortcutTimeSpan(int count) => TimeSpan.FromSeconds((long)count * SECONDS);

    /// <summary>The player's tickets, or an empty stack that isn't his.</summary>
    public static ConstructionTimeTicket Find(ItemBox itemBox) =>
        itemBox.GetItemList(ItemBox.CategoryType.ConstructionTimeTicket).OfType<ConstructionTimeTicket>().FirstOrDefault()
        ?? new ConstructionTimeTicket(Master<ConstructionTimeTicketType>.GetList()[0].Id, 0);

    /// <summary>The tickets that finish the element.</summary>
    public static int CalculateShortCutCost(MapElement elem) =>
        elem.IsCompleted() ? 0 : (int)(elem.GetRemainingBuildTime().Ticks / TimeSpan.TicksPerSecond) / SECONDS + 1;

    /// <summary>Whether there are enough tickets to finish the element.</summary>
    /// <param name="cost">How many to spend.</param>
    public bool CanInstantCompete(MapElement elem, out int cost)
    {
        var needed = CalculateShortCutCost(elem);
        cost = Math.Min(needed, Number);
        return Number >= needed;
    }

    protected override int SerializeSpecialization(FlatBufferBuilder fbb) =>
        ConstructionTimeTicketData.CreateConstructionTimeTicketData(fbb, Number, TypeId).Value;
}
