namespace Tovari;

/// <summary>Trees, islets and stones that grow on the base by themselves, the fewer the more there are.</summary>
public partial class Field
{
    private const int MOST_STEPS = 1000;

    private readonly TimeSpan obstacleStepTime = TimeSpan.FromHours(1);

    /// <summary>Up to when obstacles have grown.</summary>
    private DateTime lastObstacleAddedTime = TimeService.UtcNow;

    /// <summary>Whether the next obstacle is to be one of the rare ones.</summary>
    public bool IsCreateObstacle() => RandomUtils.RangeNonSync(0, 8) < 1;

    public void CreateObstacles(bool silent) => CreateObstacles(obstacleStepTime, IsCreateObstacle, silent);

    /// <summary>Lets grow what has grown since the last time.</summary>
    /// <param name="silent">Forgets that time instead.</param>
    public void CreateObstacles(TimeSpan stepTime, Func<bool> isCreateJewelObstacleFunc, bool silent)
    {
        var now = TimeService.UtcNow;
        if (silent)
        {
            lastObstacleAddedTime = now;
            return;
        }
        var steps = Math.Min((now - lastObstacleAddedTime).Ticks / stepTime.Ticks, MOST_STEPS);
        if (steps < 1)
            return;

        Grow((int)steps, GetCountByType(MapType.Obstacle), isCreateJewelObstacleFunc, PlaceObstacle);
        lastObstacleAddedTime += new TimeSpan(steps * stepTime.Ticks);
    }

    /// <inheritdoc cref="Player.ForgetFuture"/>
    public void ForgetFuture(DateTime now)
    {
        lastObstacleAddedTime = TimeService.Min(lastObstacleAddedTime, now);
        mapElements.ForEach(element => element.ForgetFuture(now));
    }

    /// <summary>How many rare and how many plain obstacles would grow. The field stays as it is.</summary>
    public (int Jewels, int Plain) SimulateObstacles(int steps, int obstacleCount)
    {
        var (jewels, plain) = (0, 0);
        Grow(steps, obstacleCount, IsCreateObstacle, (master, _) =>
        {
            if (GetObstacleMaster(master).IsJewel())
                jewels++;
            else
                plain++;
        });
        return (jewels, plain);
    }

    /// <summary>Those that have been cleared and wait for the player.</summary>
    public List<Obstacle> GetCompletedObstacles()
    {
        // Whoever hears that one is cleared may take it away at once, and all others with it.
        Array.ForEach([.. mapElements.OfType<Obstacle>()], static obstacle => obstacle.CheckCompletion());
        return [.. mapElements.OfType<Obstacle>().Where(static obstacle => obstacle.CheckCompletion())];
    }

    private static ObstacleMaster GetObstacleMaster(MapElementMaster master) => master.GetSpecialization(new ObstacleMaster())!;

    private void Grow(int steps, int count, Func<bool> isJewel, Action<MapElementMaster, int> place)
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
            if (RandomUtils.RangeNonSync(0, count * count + 24) >= 4)
                continue;
            var start = Map.GetPosFromXY(RandomUtils.RangeNonSync(0, width) & ~1, RandomUtils.RangeNonSync(0, height) & ~1);
            // Without plain ones there is nothing else to choose.
            var pool = jewels.Count > 0 && (isJewel() || plain.Count == 0) ? jewels : plain;
            var master = pool[RandomUtils.RangeNonSync(0, pool.Count)];
            var size = Obstacle.GetSizeByType(GetObstacleMaster(master).ObstacleType);
            var pos = FindEmptySpace(size, size, start, CheckEmptySpaceIncludingFloor);
            if (pos >= 0)
            {
                place(master, pos);
                count++;
            }
            else if (size == 4)
                return;
        }
    }

    private void PlaceObstacle(MapElementMaster master, int pos) =>
        MapElement.InstantiateFromMaster(this, master.Id, pos, false, true, false, false)!.SetSequenceId(this);
}
