/*
 * Defines a ticket whose time saving is the same for each type, so a total depends only on the
 * count.
 */
using Tovari;

namespace Velmora;

/// <summary>Shortens a construction by one hour.</summary>
public class ConstructionTimeTicket(int typeId, int number) : Item<ConstructionTimeTicketType>(typeId, number)
{
    public const int SHORTCUT_SECONDS = 3600;

    public override ItemBox.CategoryType CategoryType => ItemBox.CategoryType.ConstructionTimeTicket;

    /// <summary>
    /// The cast prevents an int overflow: 600,000 tickets already give 2,160,000,000 seconds.
    /// </summary>
    public static TimeSpan GetTotalShortcutTimeSpan(int count) => TimeSpan.FromSeconds((long)count * SHORTCUT_SECONDS);

    protected override int SerializeSpecialization(FlatBufferBuilder fbb) =>
        ConstructionTimeTicketData.CreateConstructionTimeTicketData(fbb, Number, TypeId).Value;
}
