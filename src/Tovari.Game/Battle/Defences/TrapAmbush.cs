/*
 * Ties a trap to the card whose units wait in it, and carries that card through replacement,
 * loading and saving. Without a card the trap isn't enabled.
 */
namespace Tovari;

/// <summary>The units of one card lie in ambush here.</summary>
public class TrapAmbush : RangeTrap
{
    public Card? Card { get; set; }

    public override bool ToGround => true;

    public override bool ToAir => true;

    public override MapType MapType => MapType.TrapAmbush;

    public override MapElementSpecialization SpecializationType => MapElementSpecialization.TrapAmbushMaster;

    /// <summary>There must be somebody to lie in ambush.</summary>
    protected override bool IsEnable => Card != null;

    public override bool[,] GetRoomsInternal() => Rooms.EMPTY_4_4;

    protected override void EffectLate() => throw new NotImplementedException();

    public override void InheritExceptMaster(MapElement father)
    {
        base.InheritExceptMaster(father);
        // Only another ambush has a card to hand over; both then refer to the same object.
        if (father is TrapAmbush old)
            Card = old.Card;
    }

    public override void DeserializeSpecialization(Player? player, MapElementData data)
    {
        base.DeserializeSpecialization(player, data);
        // The saved card is resolved with the player's help; without saved data, null is passed
        // on.
        Card = CommandUtils.GetCardFromData(player, data.GetSpecialization(new TrapAmbushData())?.Card);
    }

    protected override void SerializeSpecialization(FlatBufferBuilder fbb, out MapElemDataSpec kind, out int offset)
    {
        kind = MapElemDataSpec.TrapAmbushData;
        // The card is written before the trap's table begins, as FlatBuffers requires. No card
        // gives a zero offset.
        offset = TrapAmbushData.CreateTrapAmbushData(fbb, Card?.Serialize(fbb, false) ?? default).Value;
    }
}
