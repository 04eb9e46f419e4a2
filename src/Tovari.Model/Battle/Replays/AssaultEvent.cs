/*
 * Carries nothing but its frame: it inherits the base GetData, which writes only the frame and the
 * type, and performing it calls StartAssault on the field.
 */
namespace Tovari;

/// <summary>Starts the assault of the placed units.</summary>
[WireType]
public class AssaultEvent : ControlEvent
{
    public AssaultEvent()
    {
    }

    public AssaultEvent(int frameNum) => this.frameNum = frameNum;

    public override void Perform(Field field) => field.StartAssault();

    public override ControlEventType GetEventType() => ControlEventType.Assault;

    /// <summary>
    /// Reads no parameter column, because none is written for this type.
    /// </summary>
    public override void FillFromQueue(ControlEventQueue queue) => frameNum = queue.PopData(false, false, false).frame;

    public override string ToShortString(Field field) => $"AssaultEvent[FrameNum:{frameNum}]";

    public override string ToString() => nameof(AssaultEvent);
}
