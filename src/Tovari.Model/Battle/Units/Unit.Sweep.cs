namespace Tovari;

/// <summary>Moves units that are blown away by a wind. They are stopped until their behaviour has calculated a new path.</summary>
public partial class Unit
{
    /// <summary>Whether a wind is moving the unit.</summary>
    private bool isMoveStun;

    // Remaining and total frames of the movement.
    private int sweptTime;
    private int sweptStartTime;

    private VectorFixedPoint2 sweptStartPos;
    private VectorFixedPoint2 sweptGoalPos;

    /// <param name="forceVec">The direction, with length 1.</param>
    /// <param name="forceValue">The average speed, in cells per frame.</param>
    /// <param name="sweptLength">The distance, in cells.</param>
    public void ForciblyMove(VectorFixedPoint2 forceVec, FixedPoint forceValue, FixedPoint sweptLength)
    {
        if (isMoveStun)
            UnStop();
        isMoveStun = true;
        Stop(false, -1);
        // At least 1, because ContinueSweep divides by this number.
        sweptTime = sweptStartTime = Math.Max(1, (sweptLength / forceValue).ToInt());
        sweptStartPos = position;
        sweptGoalPos = position + forceVec * sweptLength;
    }

    /// <summary>Ends the movement. The unit walks on when its path has been recalculated.</summary>
    public void UnForciblyMove()
    {
        isMoveStun = false;
        remainingAbilityStartup = AbilityStartup;
        if (ActiveAlgorithm is not BaseUnitAlgorithm behaviour)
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

    /// <summary>Uses the ability of a sweeper: starts a wind that blows toward the target, at least as far as the unit's range.</summary>
    public void SweptUnit(FieldElement target)
    {
        var offset = target.Position - position;
        if (offset.SqrMagnitude <= FixedPoint.Create(MaxRange * MaxRange))
            offset = offset.Normalized * MaxRange;
        ForceAbilityUse();
        var wind = new SweptWind(Field, this, target, Position3d, (position + offset).ToVector3dAppendY(FixedAltitude));
        ProjectilePositionObservers.Execute(wind, true);
    }

    /// <summary>
    /// Moves the unit, fast at first and slower toward the end, but not off the map. Walking units aren't moved to cells that they can't reach.
    /// </summary>
    private void ContinueSweep()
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
