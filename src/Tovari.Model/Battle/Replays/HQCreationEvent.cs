namespace Tovari;

/// <summary>Places the attacker's headquarters, and removes the traps and obstacles at that position.</summary>
[WireType]
public class HQCreationEvent : ControlEvent, IRegisterEvent
{
    private int pos;

    public HQCreationEvent()
    {
    }

    public HQCreationEvent(int pos, int frameNum) => (this.pos, this.frameNum) = (pos, frameNum);

    public int Pos => pos;

    public override void Perform(Field field)
    {
        var anchor = field.Map.GetEvenPos(pos);
        if (field.HQ is { } placeholder)
            placeholder.Move(field.Map.GetLeftTopFixedPointPositionFromMapPosition(anchor));
        else
            field.CreateHQInstantly(anchor, field.BattlePlayer!.AttackerField);

        var hq = field.HQ!;
        if (!hq.IsCompleted())
        {
            hq.ForceChangeState(BuildingState.UnderConstruction);
            hq.InstantlyComplete(true);
        }
        hq.IsDummy = false;
        hq.StartHqAbility();
        InvalidateBottomTrap(field, hq);
        field.PutMapElement(hq);
    }

    /// <summary>Makes sure that the selected team has a card, except in the tutorial. Nothing is charged here.</summary>
    public void OnRegister(Player player, EventRecorder eventRecorder)
    {
        if (!player.TutorialData.IsNotOver)
            player.PayForTeam();
    }

    public override ControlEventType GetEventType() => ControlEventType.HQCreation;

    public override void FillFromQueue(ControlEventQueue queue)
    {
        var data = queue.PopData(false, true, false);
        (frameNum, pos) = (data.frame, data.intParam1!.Value);
    }

    public override ControlEventQueue.ControlEventData GetData() => new(frameNum, ControlEventType.HQCreation, null, pos, null);

    public override string ToShortString(Field field) => $"hq f{frameNum} pos:{pos}";

    public override string ToString() => $"HQCreationEvent[FrameNum:{frameNum} Pos:{pos}]";

    /// <summary>Removes the traps and obstacles below the headquarters.</summary>
    private static void InvalidateBottomTrap(Field field, HQ hq)
    {
        foreach (var cell in hq.GetPositions())
        {
            var element = field.GetMapElement(cell);
            // Tesla traps count as buildings, but this one can't be destroyed by the attacker any more.
            if (element is TeslaTrap)
                field.BattlePlayer!.BattleResult.DecrementBuildingCount();
            if (element is Trap or Obstacle)
                element.Destroy();
        }
    }
}
