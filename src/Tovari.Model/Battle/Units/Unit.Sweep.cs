namespace Tovari;

/// <summary>A unit that is blown away stands still of its own will until its behaviour has found its way again.</summary>
public partial class Unit
{
    private bool isMoveStun;
    private int sweptTime;
    private int sweptStartTime;
    private VectorFixedPoint2 sweptStartPos;
    private VectorFixedPoint2 sweptGoalPos;

    /// <param name="forceVec">The direction, of length 1.</param>
    /// <param name="forceValue">Cells a frame.</param>
    /// <param name="sweptLength">Cells.</param>
    public void ForciblyMove(VectorFixedPoint2 forceVec, FixedPoint forceValue, FixedPoint sweptLength)
    {
        if (isMoveStun)
            UnStop();
        isMoveStun = true;
        Stop(false, -1);
        // Also a sweep of less than one frame moves the unit.
        sweptTime = sweptStartTime = Math.Max(1, (sweptLength / forceValue).ToInt());
        sweptStartPos = position;
        sweptGoalPos = position + forceVec * sweptLength;
    }

    /// <summary>Ends the movement. The unit goes on once its way has been worked out anew.</summary>
    public void UnForciblyMove()
    {
        isMoveStun = false;
        remainingAbilityStartup = AbilityStartup;
        if (algorithm is not BaseUnitAlgorithm behaviour)
        {
            Release();
            return;
        }
        behaviour.RecalculateObservers += OnRecalculated;
        Field.EnqueueRecalculableElement(behaviour);

        void OnRecalculated()
        {
            behaviour.RecalculateObservers -= OnRecalculated;
            Release();
        }

        void Release()
        {
            UnStop();
            CalculateDestination();
        }
    }

    /// <summary>The sweeper's ability: a wind toward the target, as far as the unit reaches.</summary>
    public void SweptUnit(FieldElement target)
    {
        var way = target.Position - position;
        if (way.SqrMagnitude <= FixedPoint.Create(MaxRange * MaxRange))
            way = way.Normalized * MaxRange;
        ForceAbilityUse();
        var wind = new SweptWind(Field, this, target, Position3d, (position + way).ToVector3dAppendY(FixedAltitude));
        ProjectilePositionObservers.Execute(wind, true);
    }

    /// <summary>Fast at first, slower toward the end. Nothing is blown off the map or over what it can't cross.</summary>
    private void SweepOn()
    {
        sweptTime--;
        var progress = FixedPoint.Sin(FixedPoint.HALF_PI * (sweptStartTime - sweptTime) / sweptStartTime);
        var next = sweptStartPos + (sweptGoalPos - sweptStartPos) * progress;
        var cell = MapPosition;
        var nextCell = Field.Map.GetPosFromFixedPointPosition(next);
        if (Field.Map.IsFixedPointOnMap(next) && (IsFlying || Field.ReachableMap!.IsReachable(cell, nextCell)))
        {
            if (nextCell != cell)
            {
                MoveObservers.Execute(cell, nextCell);
                Field.OnUnitMove(this, cell, nextCell);
            }
            position = next;
        }
        if (sweptTime < 1 && isMoveStun)
            UnForciblyMove();
    }
}
