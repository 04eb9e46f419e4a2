/*
 * Records that the units of a card are to be put at a position, with a target position, and
 * decides only when performed whether this is allowed. Perform goes through PutNewUnits, which
 * asks CanSummon and then lets the battle player summon the units. GetData and FillFromQueue pack
 * each position into one int column and the card's id into the long column.
 */
using Newtonsoft.Json;

namespace Tovari;

/// <summary>Puts the units of a card on the field.</summary>
[WireType]
public class SummonEvent : ControlEvent
{
    [JsonProperty("i")] private long cardId;
    private VectorFixedPoint2 pos;
    private VectorFixedPoint2 targetPos;

    /// <summary>
    /// Whether the units have placeholders, so that the card was already counted as summoned. Not serialized, because a replay has no placeholders
    /// and counts the card when it summons the units.
    /// </summary>
    [JsonIgnore] private readonly bool isSummonedDummy;

    /// <summary>
    /// Leaves isSummonedDummy false, so an input read from a queue also has to pass the battle
    /// player's own check in CanSummon.
    /// </summary>
    public SummonEvent()
    {
    }

    public SummonEvent(long cardId, VectorFixedPoint2 pos, VectorFixedPoint2 targetPos, bool isSummonedDummy, int frameNum) =>
        (this.cardId, this.pos, this.targetPos, this.isSummonedDummy, this.frameNum) = (cardId, pos, targetPos, isSummonedDummy, frameNum);

    /// <summary>
    /// Returns null, without summoning, if CanSummon refuses. The position is checked even for
    /// units with placeholders, because forceDummy is false here.
    /// </summary>
    public static List<Unit>? PutNewUnits(
        BattlePlayer battlePlayer, VectorFixedPoint2 position, VectorFixedPoint2 targetPos, long cardId, bool isSummonedDummy) =>
        CanSummon(battlePlayer, position, cardId, isSummonedDummy, false)
            ? battlePlayer.SummonUnits(position, targetPos, battlePlayer.Team.GetCardByCardId(cardId), isSummonedDummy)
            : null;

    /// <param name="forceDummy">Whether to accept any position, for placeholders.</param>
    public static bool CanSummon(BattlePlayer battlePlayer, VectorFixedPoint2 position, long cardId, bool isSummonedDummy, bool forceDummy)
    {
        var map = battlePlayer.Field.Map;
        // The bounds are tested first, so that IsPlaceable is only asked about positions on the
        // map.
        if (!forceDummy && !(map.IsFixedPointOnMap(position) && battlePlayer.Field.IsPlaceable(map.GetPosFromFixedPointPosition(position))))
            return false;
        // Units with placeholders skip the battle player's check, because their card already
        // counts as summoned.
        return isSummonedDummy || battlePlayer.CanSummon(battlePlayer.Team.GetCardByCardId(cardId));
    }

    /// <summary>
    /// Drops the result: a refused summon puts no units on the field, but the input stays in the
    /// recording.
    /// </summary>
    public override void Perform(Field field) => PutNewUnits(field.BattlePlayer!, pos, targetPos, cardId, isSummonedDummy);

    public override ControlEventType GetEventType() => ControlEventType.Summon;

    public override void FillFromQueue(ControlEventQueue queue)
    {
        var data = queue.PopData(true, true, true);
        frameNum = data.frame;
        cardId = data.longParam!.Value;
        // The column holds signed numbers, so the cast restores the unsigned encoding; −1, for
        // example, becomes 4294967295.
        pos = VectorFixedPoint2.FromEncodedInt((uint)data.intParam1!.Value);
        targetPos = VectorFixedPoint2.FromEncodedInt((uint)data.intParam2!.Value);
    }

    public override ControlEventQueue.ControlEventData GetData() =>
        new(frameNum, ControlEventType.Summon, cardId, (int)pos.EncodeToInt(), (int)targetPos.EncodeToInt());

    public override string ToShortString(Field field) =>
        $"summon f{frameNum} card:{cardId} pos:{field.Map.GetEvenPosFromFixedPointPosition(pos)}";

    public override string ToString() => $"SummonEvent[FrameNum:{frameNum} CardId:{cardId} Pos:{pos}]";
}
