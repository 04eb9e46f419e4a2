/*
 * Collects what counts toward the outcome of a battle: destroyed elements, kills and fallen units
 * go in through the methods and counters, and value and stars are read back out. Listeners hear of
 * progress through an event, and the score can be written as a FlatBuffers record.
 */
namespace Tovari;

/// <summary>The running score of one battle.</summary>
public partial class BattleResult : IFlatSerializable<BattleResultContents>, IBaseFlatSerializable
{
    public event Action ProgressChangeObservers = static () => { };

    /// <summary>
    /// NOT_OVER comes first and so is 0, the value of a field of this type that nobody has set.
    /// </summary>
    public enum BattleEndCauseType : byte
    {
        NOT_OVER,
        TIME_UP,
        FULL_BROKEN,
        STOP_BUTTON,
        ATTACKER_BASE_BROKEN,
        CAN_NOT_CONTINUE_BATTLE,
    }

    /// <summary>
    /// A plain counter, as is the next: raising it doesn't fire ProgressChangeObservers.
    /// </summary>
    public int DeadBarrackUnits { get; set; }
    public int DeadAmbushUnits { get; set; }
    public int CurrentValue => throw new NotImplementedException();
    public int CurrentStars => throw new NotImplementedException();

    public void OnMapElementDestroy(MapElement element) => throw new NotImplementedException();
    public void RecordMapElementDestoryTime(MapElement element) => throw new NotImplementedException();
    public void DecrementBuildingCount() => throw new NotImplementedException();
    /// <summary>
    /// Each of the three may be null, so handle a kill without a known victim, killer or skill
    /// owner.
    /// </summary>
    public void RegisterKill(FieldElement? deadElem, FieldElement? killerElem, ISkillLogicOwner? killerSkillOwner) => throw new NotImplementedException();

    public Offset<BattleResultContents> Serialize(FlatBufferBuilder fbb, bool finalize) => throw new NotImplementedException();

    public void Deserialize(BattleResultContents data) => throw new NotImplementedException();

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);
}
