namespace Tovari;

/// <summary>Buildings that are worth more the earlier they fall.</summary>
public partial class ScoreEventBonusSetting
{
    /// <summary>In percent: full for a while, then less and less until there is none.</summary>
    /// <param name="time">The frame in which the building was hit.</param>
    public FixedPoint GetBuildingBonusRate(ScoreEventCourseRank rank, VKBuildingType buildingType, int time)
    {
        if (!GetBonusBuildingInfos(rank).TryGetValue(buildingType, out var info))
            return FixedPoint.ZERO;
        var (full, (constant, limit)) = (FixedPoint.Create(info.percaentage), GetFrames(info));
        if (time <= constant)
            return full;
        var span = FixedPoint.Create(limit - constant);
        return time <= limit ? full * ((span - (time - constant)) / span) : FixedPoint.ZERO;
    }

    /// <summary>The frames in which the bonus of the latest building begins to sink and ends; 0 without any.</summary>
    public Pair<int, int> GetTimeSettingBuildingBonus(ScoreEventCourseRank rank)
        => GetFrames(GetBonusBuildingInfos(rank).Values.OrderByDescending(static info => info.limitSeconds).FirstOrDefault());

    private static Pair<int, int> GetFrames(ScoreEventBonusBuildingInfo info)
        => new(info.constantSeconds * Scheduler.FIXED_FPS, info.limitSeconds * Scheduler.FIXED_FPS);
}
