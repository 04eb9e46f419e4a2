using Tovari;

namespace Velmora;

/// <summary>Increases the experience or the materials that free battles yield, for a limited time.</summary>
public class BoostBattleTicket(int typeId, int number) : Item<BoostBattleTicketType>(typeId, number)
{
    public override ItemBox.CategoryType CategoryType => ItemBox.CategoryType.BoostBattleTicket;

    public override int Price => Type.Price;

    public override bool IsReleased => IsReleasedType(Type);

    public TimeSpan BoostTime => TimeSpan.FromMinutes(Type.BoostMinutes);

    public FixedPoint BoostRate => FixedPoint.CreateFromRaw(Type.BoostRate);

    public static bool IsReleasedType(BoostBattleTicketType type) => DateTime.FromBinary(type.ReleaseDate) <= TimeService.GetCurrentServerTime();

    public static bool IsReleasedAny() => Master<BoostBattleTicketType>.GetList().Exists(IsReleasedType);

    public static bool IsCanBuyAny() => Master<BoostBattleTicketType>.GetList().Exists(static type => type.Price > 0 && IsReleasedType(type));

    /// <summary>
    /// Returns the ticket to offer: preferably one that the player owns, otherwise preferably one that is for sale. Null if no ticket of this
    /// type exists.
    /// </summary>
    public static BoostBattleTicket? GetByBoostType(ItemBox itemBox, BoostBattleType boostType) =>
        Master<BoostBattleTicketType>.GetList().Where(type => type.BoostType == boostType)
            .Select(type => (BoostBattleTicket)itemBox.SafeGetItem(ItemBox.CategoryType.BoostBattleTicket, type.Id))
            .OrderByDescending(static ticket => ticket.Any)
            .ThenByDescending(static ticket => !ticket.Any && ticket.CanBuy)
            .ThenByDescending(static ticket => ticket.Type.Priority)
            .FirstOrDefault();

    protected override int SerializeSpecialization(FlatBufferBuilder fbb) =>
        BoostBattleTicketData.CreateBoostBattleTicketData(fbb, Number, TypeId).Value;
}
