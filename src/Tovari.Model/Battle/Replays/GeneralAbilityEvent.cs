/*
 * Records which ability of which general was used, as two ids and a frame. GetData and
 * FillFromQueue translate between these fields and the queue's columns. Perform looks the ability
 * up and uses it, while OnRegister only notifies the player and isn't called by Perform.
 */
namespace Tovari;

/// <summary>Uses an ability of the general.</summary>
[WireType]
public class GeneralAbilityEvent : ControlEvent, IRegisterEvent
{
    private int generalTypeId;
    private int abilityTypeId;

    public GeneralAbilityEvent()
    {
    }

    public GeneralAbilityEvent(int generalTypeId, int abilityTypeId, int frameNum) =>
        (this.generalTypeId, this.abilityTypeId, this.frameNum) = (generalTypeId, abilityTypeId, frameNum);

    /// <summary>
    /// The ids are resolved only now, against the attacker of the given field, so the input holds
    /// no reference to a particular battle.
    /// </summary>
    public override void Perform(Field field)
    {
        var battlePlayer = field.BattlePlayer!;
        battlePlayer.AttackerPlayer.GetGeneral(generalTypeId, false).GetUnlockedAbility(abilityTypeId).UseBy(battlePlayer);
    }

    public void OnRegister(Player player, EventRecorder eventRecorder) => player.TriggerOnGeneralAbilityUsed();

    public override ControlEventType GetEventType() => ControlEventType.GeneralAbility;

    /// <summary>
    /// Has to take the ids in the order in which GetData passes them: the general first, then the
    /// ability.
    /// </summary>
    public override void FillFromQueue(ControlEventQueue queue)
    {
        var data = queue.PopData(false, true, true);
        (frameNum, generalTypeId, abilityTypeId) = (data.frame, data.intParam1!.Value, data.intParam2!.Value);
    }

    public override ControlEventQueue.ControlEventData GetData() =>
        new(frameNum, ControlEventType.GeneralAbility, null, generalTypeId, abilityTypeId);

    public override string ToShortString(Field field) => $"GeneralAbility f{frameNum} abilityType:{abilityTypeId} pos:";

    public override string ToString() => $"GeneralAbilityEvent[FrameNum:{frameNum} AbilityTypeId:{abilityTypeId}]";
}
