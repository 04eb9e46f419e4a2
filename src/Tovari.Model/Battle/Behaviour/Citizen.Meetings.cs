/*
 * Brings two citizens together in stages spread over many calls of LogicUpdate, which runs
 * UpdateWaiting and then UpdateAttention. One citizen notices another and stares; if the other
 * looks back, both get the same synchroPos, a cell on the path between them. When the stare ends,
 * attentionElem is still set, which makes each choose Policy.Interact and walk to that cell, where
 * Arrive sets waitingCitizen. Once each waits for the other, UpdateWaiting starts the chat.
 * CancelAttention clears one side only, and a waiting partner detects that in UpdateWaiting.
 */
namespace Tovari;

/// <summary>Lets citizens notice one another and meet for a chat.</summary>
public partial class Citizen
{
    private const int NO_CELL = -1;

    // The cell at which this citizen and another one will meet.
    private int synchroPos = NO_CELL;

    // The citizen that this one is waiting for.
    private Citizen? waitingCitizen;

    private static Citizen? GetCitizen(FieldElement? elem) => ((elem as Unit)?.Algorithm as BuildingModeAlgorithm)?.Citizen;

    private static bool IsImportantMapElement(FieldElement elem) => elem is Castle or Decoration;

    /// <summary>Starts a chat when this citizen and another one wait for each other.</summary>
    private void UpdateWaiting()
    {
        if (waitingCitizen is not { } other)
            return;
        // Whichever of the two is updated first clears both sides, so the other doesn't start the
        // same chat again.
        if (other.waitingCitizen == this)
        {
            (waitingCitizen, other.waitingCitizen) = (null, null);
            StartChat(other);
        }
        else if (!other.unit.IsAlive || other.attentionElem != unit)
        {
            // The stare that goes with waiting has no time limit, so a wait for a dead or
            // distracted partner has to be ended here.
            CancelAttention();
            SetRandomPolicy();
        }
    }

    private void StartChat(Citizen other)
    {
        var duration = RandomUtils.RangeNonSync(100, 250);
        var (hops, otherHops) = (habits.Hops, other.habits.Hops);
        if (hops && otherHops)
        {
            otherHops = RandomUtils.RangeNonSync(0, 2) == 0;
            hops = !otherHops;
        }
        SetConversationMode(duration, hops);
        other.SetConversationMode(duration, otherHops);
        TurnTo(other.unit);
        other.TurnTo(unit);
    }

    private void SetConversationMode(int duration, bool needHop)
    {
        // SetPolicy gives a conversation unlimited time, so the duration must be set after it.
        // attentionElem stays set until LogicUpdate cancels it at the end of the chat, which keeps
        // the citizen from looking around meanwhile.
        SetPolicy(Policy.Conversation);
        policyTimeRemaining = duration;
        var framesPerHop = GetByPersonality(20, 18, 23);
        // An average citizen needs 3 * 20 = 60 for three hops, a slow one 69. StartChat passes at
        // least 100, so its chats get three; a duration of 30 would give one hop and 10 none.
        var hops = duration >= 3 * framesPerHop ? 3 : Math.Min(1, duration / framesPerHop);
        if (needHop && hops > 0)
            unit.ForceJumpAnimation(hops, hops * framesPerHop);
    }

    private void CancelAttention()
    {
        // Must come before the fields are cleared. It keeps the citizen from noticing the same
        // element again at once.
        if (attentionElem != null)
            MarkVisited(attentionElem);
        (attentionElem, path, synchroPos, waitingCitizen) = (null, null, NO_CELL, null);
    }

    private void UpdateAttention()
    {
        // The countdown only runs while nothing holds the citizen's attention, because && skips
        // the decrement otherwise.
        if (attentionElem == null && --nextLookAroundTime <= 0)
        {
            SetLookAroundTime();
            LookAround();
            if (attentionElem != null)
                StareAt(attentionElem, STARE_DURATION);
        }
        // A citizen who has been looked at for some time sometimes looks back.
        if (policy == Policy.Immobile && policyTimeRemaining == HALF_STARE_DURATION && GetCitizen(attentionElem) is { } other
            && RandomUtils.RangeNonSync(0, 3) == 0)
            other.TryInterrupt(this);
    }

    private void LookAround()
    {
        if (attentionElem != null || IsConcentrated)
            return;
        if (habits.Chats)
        {
            foreach (var neighbour in unit.Field.Units[BattleSide.Defence].All)
            {
                if (FailToNotice(neighbour))
                    continue;
                attentionElem = neighbour;
                // If the other already looks at this citizen, the meeting cell is fixed now.
                // Otherwise that is left to TryInterrupt, halfway through the stare.
                if (GetCitizen(neighbour) is { } other && other.attentionElem == unit)
                    CalculatePathToUnit(other);
                return;
            }
        }
        var range = new RangeCondition { Position = unit.Position, RangeMax = habits.Range };
        attentionElem = Array.Find(unit.Field.GetMapElementsInRange<Building>(range), building => !FailToNotice(building));
    }

    private bool FailToNotice(FieldElement elem)
    {
        if (elem == unit || prevAttentionElem.Contains(elem))
            return true;
        var offset = elem.Position - unit.Position;
        if (offset.SqrMagnitude > FixedPoint.Create(habits.Range * habits.Range))
            return true;
        var ahead = offset.UndoRotation(Unit.GetVectorFromFacingDirection(unit.GetDirection()));
        // The offset was turned into the citizen's own view, so the angle counts from the
        // direction he faces. A soldier's limit of 256 is one radian, about 57 degrees to either
        // side.
        return MathUtils.Abs(FixedPoint.ATan2(ahead.x, ahead.y).GetRaw()) > habits.Angle;
    }

    /// <summary>Returns whether <paramref name="b"/> is more interesting than <paramref name="a"/>.</summary>
    private static bool CompareInterruption(FieldElement a, FieldElement b)
    {
        if (a is Unit)
            return IsImportantMapElement(b);
        if (b is Unit)
            return !IsImportantMapElement(a);
        if (a is not MapElement)
            return true;
        return b is MapElement && !IsImportantMapElement(a) && IsImportantMapElement(b);
    }

    private bool TryInterrupt(Citizen source)
    {
        if (!habits.Chats || IsConcentrated || policy is not (Policy.Immobile or Policy.Wander or Policy.Interact))
            return false;
        // As the source is a unit, a citizen who already attends to a person, a castle or a
        // decoration isn't disturbed, but one who looks at another building is.
        if (attentionElem != null && !CompareInterruption(attentionElem, source.unit))
            return false;
        attentionElem = source.unit;
        StareAt(attentionElem, HALF_STARE_DURATION);
        CalculatePathToUnit(source);
        return true;
    }

    private void CalculatePathToUnit(Citizen? synchroCitizen)
    {
        if (attentionElem is not Unit other)
            return;
        var reachable = unit.Field.ReachableMap;
        // An agreed meeting cell is used as it is; only the other's own cell is tested for
        // reachability.
        var goal = synchroPos;
        if (goal == NO_CELL)
        {
            goal = other.MapPosition;
            if (!reachable.IsReachable(goal, unit.MapPosition))
                return;
        }
        // When both stand on one cell, the path starts at a neighbouring cell if there is one, so
        // that start and goal differ.
        path = FindPath(unit.MapPosition == goal ? GetSidestepCell(other) : unit.MapPosition, goal);
        if (synchroPos == NO_CELL && synchroCitizen != null)
            SynchroPaths(synchroCitizen);
    }

    /// <summary>
    /// Returns a walkable neighbouring cell, or the citizen's own if he finds none. Two citizens on the same cell search in opposite directions.
    /// </summary>
    private int GetSidestepCell(Unit other)
    {
        var map = unit.Field.Map;
        var (x, y) = map.GetXY(unit.MapPosition);
        // From (5, 5), the unit with the greater ObjectId tries (6, 5), (5, 6) and (6, 6), the
        // other one (4, 5), (5, 4) and (4, 4).
        var step = unit.ObjectId > other.ObjectId ? 1 : -1;
        foreach (var (dx, dy) in new[] { (step, 0), (0, step), (step, step) })
        {
            if (map.IsOnMap(x + dx, y + dy) && unit.Field.ReachableMap[map.GetPosFromXY(x + dx, y + dy)] != 0)
                return map.GetPosFromXY(x + dx, y + dy);
        }
        return unit.MapPosition;
    }

    /// <summary>Makes both citizens meet in the middle of the path.</summary>
    private void SynchroPaths(Citizen other)
    {
        if (path is not { Count: > 0 })
            return;
        // With 7 cells and Index 0 this gives min(0 + 4, 6) = 4. The upper limit matters for a
        // path of one cell, where 0 + 1 would lie behind the end.
        path.Index = Math.Min(path.Index + (path.Count + 1) / 2, path.Count - 1);
        // Both sides need the same cell. The other's path is dropped, so that he looks for a new
        // one to this goal when he sets out.
        synchroPos = other.synchroPos = path.Current;
        other.path = null;
    }
}
