namespace Tovari;

/// <summary>Obstacles that grow on the base as time passes. The more there are, the fewer grow.</summary>
public partial class Field
{
    // Each step can add one obstacle. If more steps are due, the next call of CreateObstacles continues with them.
    private const int MAX_OBSTACLE_STEPS = 1000;

    private readonly TimeSpan obstacleStepTime = TimeSpan.FromHours(1);

    /// <summary>The next call of <see cref="CreateObstacles(bool)"/> adds the obstacles that have grown since this time.</summary>
    private DateTime lastObstacleAddedTime = TimeService.UtcNow;

    /// <summary>Decides at random whether the next obstacle is one of the rare kinds.</summary>
    public bool IsCreateObstacle() => RandomUtils.RangeNonSync(0, 8) < 1;

    public void CreateObstacles(bool silent) => CreateObstacles(obstacleStepTime, IsCreateObstacle, silent);

    /// <summary>Adds the obstacles that have grown since the last call.</summary>
    /// <param name="silent">Whether to skip the time since the last call without adding obstacles.</param>
    public void CreateObstacles(TimeSpan stepTime, Func<bool> isCreateJewelObstacleFunc, bool silent)
    {
        var now = TimeService.UtcNow;
        if (silent)
        {
            lastObstacleAddedTime = now;
            return;
        }
        var steps = Math.Min((now - lastObstacleAddedTime).Ticks / stepTime.Ticks, MAX_OBSTACLE_STEPS);
        if (steps < 1)
            return;

        GrowObstacles((int)steps, GetCountByType(MapType.Obstacle), isCreateJewelObstacleFunc, PlaceObstacle);
        lastObstacleAddedTime += new TimeSpan(steps * stepTime.Ticks);
    }

    /// <inheritdoc cref="Player.ResetFutureStartTimes"/>
    public void ResetFutureStartTimes(DateTime now)
    {
        lastObstacleAddedTime = TimeService.Min(lastObstacleAddedTime, now);
        mapElements.ForEach(element => element.ResetFutureStartTimes(now));
    }

    /// <summary>Returns how many rare and how many plain obstacles would grow. Doesn't change the field.</summary>
    public (int Jewels, int Plain) SimulateObstacles(int steps, int obstacleCount)
    {
        var (jewels, plain) = (0, 0);
        GrowObstacles(steps, obstacleCount, IsCreateObstacle, (master, _) =>
        {
            if (GetObstacleMaster(master).IsJewel())
                jewels++;
            else
                plain++;
        });
        return (jewels, plain);
    }

    /// <summary>Returns the obstacles whose clearing is finished.</summary>
    public List<Obstacle> GetCompletedObstacles()
    {
        // CheckCompletion calls handlers that may remove obstacles. So this loop uses a copy, and the result is only created afterwards.
        Array.ForEach([.. mapElements.OfType<Obstacle>()], static obstacle => obstacle.CheckCompletion());
        return [.. mapElements.OfType<Obstacle>().Where(static obstacle => obstacle.CheckCompletion())];
    }

    private static ObstacleMaster GetObstacleMaster(MapElementMaster master) => master.GetSpecialization(new ObstacleMaster())!;

    private void GrowObstacles(int steps, int obstacleCount, Func<bool> isJewel, Action<MapElementMaster, int> place)
    {
        var masters = MapElementMasterGetter.GetList(MapElementMasterType)
            .Where(master => master.SpecializationType == MapElementSpecialization.ObstacleMaster)
            .ToLookup(master => GetObstacleMaster(master).IsJewel());
        List<MapElementMaster> jewels = [.. masters[true]], plain = [.. masters[false]];
        if (jewels.Count + plain.Count == 0)
        {
            LogService.LogWarning("生成する障害物が存在しないので障害物の生成ができません。不具合の可能性が高いので修正をお願いします");
            return;
        }

        for (; steps > 0; steps--)
        {
            // With n obstacles on the field, another one grows with a probability of 4 in n² + 24.
            if (RandomUtils.RangeNonSync(0, obstacleCount * obstacleCount + 24) >= 4)
                continue;
            var start = Map.GetPosFromXY(RandomUtils.RangeNonSync(0, width) & ~1, RandomUtils.RangeNonSync(0, height) & ~1);
            var pool = jewels.Count > 0 && (isJewel() || plain.Count == 0) ? jewels : plain;
            var master = pool[RandomUtils.RangeNonSync(0, pool.Count)];
            var size = Obstacle.GetSizeByType(GetObstacleMaster(master).ObstacleType);
            // The loop ends if there is no space even for an obstacle of the smallest size, which is 4.
            var pos = FindEmptySpace(size, size, start, CheckEmptySpaceIncludingFloor);
            if (pos >= 0)
            {
                place(master, pos);
                obstacleCount++;
            }
            else if (size == 4)
                return;
        }
    }

    private void PlaceObstacle(MapElementMaster master, int pos) =>
        MapElement.InstantiateFromMaster(this, master.Id, pos, initializeContext: true)!.SetSequenceId(this);
}
