/*
 * Records the use of a card's skill as the card's id and a frame. Perform hands the id to the
 * field's battle player, while OnRegister separately notifies the player. GetData and
 * FillFromQueue keep the id in the queue's long column.
 */
namespace Tovari;

/// <summary>Uses the skill of a card.</summary>
[WireType]
public class SkillEvent : ControlEvent, IRegisterEvent
{
    private long cardId;

    public SkillEvent()
    {
    }

    public SkillEvent(long cardId, int frameNum) => (this.cardId, this.frameNum) = (cardId, frameNum);

    public long CardId => cardId;

    public override void Perform(Field field) => field.BattlePlayer!.UseSkill(cardId);

    public void OnRegister(Player player, EventRecorder eventRecorder) => player.TriggerOnSkillUsed();

    public override ControlEventType GetEventType() => ControlEventType.Skill;

    /// <summary>
    /// Must ask for exactly the columns that GetData fills. One more or one fewer would shift that
    /// column for the inputs that follow.
    /// </summary>
    public override void FillFromQueue(ControlEventQueue queue)
    {
        var data = queue.PopData(true, false, false);
        (frameNum, cardId) = (data.frame, data.longParam!.Value);
    }

    public override ControlEventQueue.ControlEventData GetData() => new(frameNum, ControlEventType.Skill, cardId, null, null);

    public override string ToShortString(Field field) => $"skill f{frameNum} card:{cardId}";

    public override string ToString() => $"SkillEvent[FrameNum:{frameNum} CardId:{cardId}]";
}
