/*
 * Records the cast of a spell as its type, its position and a frame. GetData stores the raw
 * numbers of the two fixed-point coordinates, one in each int column, and FillFromQueue rebuilds
 * the same coordinates from them. Perform casts the spell through the battle player, separately
 * from OnRegister.
 */
namespace Tovari;

/// <summary>Casts a spell.</summary>
[WireType]
public class SpellEvent : ControlEvent, IRegisterEvent
{
    private SpellLogicType spellLogicType;
    private FixedPoint x;
    private FixedPoint y;

    public SpellEvent()
    {
    }

    public SpellEvent(SpellLogicType spellLogicType, VectorFixedPoint2 pos, int frameNum) =>
        (this.spellLogicType, x, y, this.frameNum) = (spellLogicType, pos.x, pos.y, frameNum);

    public VectorFixedPoint2 Pos => new(x, y);

    public SpellLogicType LogicType => spellLogicType;

    public override void Perform(Field field) => field.BattlePlayer!.SummonSpell(Pos, spellLogicType);

    /// <summary>Subtracts one from the player's stock of the spell.</summary>
    public void OnRegister(Player player, EventRecorder eventRecorder) =>
        ((MagicLaboratory)player.Field.GetBuildingByType(MapType.MagicLaboratory)!).SubtractSpell(spellLogicType);

    public override ControlEventType GetEventType() => ControlEventType.Spell;

    public override void FillFromQueue(ControlEventQueue queue)
    {
        var data = queue.PopData(true, true, true);
        frameNum = data.frame;
        // The type shares the long column with the card ids of summons and skills. If a skill of
        // card 500 comes just before, type 3 is stored as 3 − 500 = −497, and the queue has added
        // the 500 back before the value arrives here.
        spellLogicType = (SpellLogicType)data.longParam!.Value;
        x = FixedPoint.CreateFromRaw(data.intParam1!.Value);
        y = FixedPoint.CreateFromRaw(data.intParam2!.Value);
    }

    public override ControlEventQueue.ControlEventData GetData() =>
        new(frameNum, ControlEventType.Spell, (long)spellLogicType, x.GetRaw(), y.GetRaw());

    public override string ToShortString(Field field) =>
        $"spell f{frameNum} logic:{(int)spellLogicType} pos:{field.Map.GetEvenPosFromFixedPointPosition(Pos)}";

    public override string ToString() => $"SpellEvent[FrameNum:{frameNum} Pos:{Pos}SpellType:{spellLogicType}]";
}
