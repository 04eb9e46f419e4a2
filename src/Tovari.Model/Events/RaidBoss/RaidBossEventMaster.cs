using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>A raid boss event: players plan maps and take them together.</summary>
[WireType]
public class RaidBossEventMaster : IEventMaster, IEndDate, IStoryChapter
{
    public const int RELEASE_CASTLE_LEVEL = 1;

    public static readonly TimeSpan AGGREGATE_TIME_SPAN = TimeSpan.FromMinutes(10);

    /// <summary>The views set it: rules don't know screens.</summary>
    public static Action? MainUICreator { get; set; }

    public int Id { get; set; }

    public string Title { get; set; } = "";

    public DateTime ReleaseDate { get; set; }

    public DateTime EndDate { get; set; }

    public DateTime CloseDate { get; set; }

    public int[] StoryIds { get; set; } = [];

    /// <summary>Wheat for planning a map, by the player's raid level.</summary>
    public LinearModel CreateMapCost { get; set; } = new();

    /// <summary>By the points of the whole event that they take.</summary>
    public Dictionary<long, List<ItemSet>> PointPrizes { get; set; } = [];

    public IntRangeDictionary<List<ItemSet>> TotalPointRankingPrizes { get; set; } = new();

    /// <summary>Levels that a player loses when he lowers his own.</summary>
    public int LevelDownValue { get; set; }

    /// <summary>How often he may do so in a day.</summary>
    public int LevelDownLimit { get; set; }

    /// <summary>The hour at which that day begins, in universal time.</summary>
    public int LevelDownLimitResetHours { get; set; }

    public TimeSpan AggregateTimeSpan => AGGREGATE_TIME_SPAN;

    public string UITexturesFolderName => "RaidBossEvent";

    public int ReleaseCastleLevel => RELEASE_CASTLE_LEVEL;

    /// <summary>Never: points count here, and not the time.</summary>
    DateTime IStoryChapter.ClearTimeRewardReleaseDateTime => DateTime.MaxValue;

    /// <summary>The forts of one kind of map stand together.</summary>
    IReadOnlyList<IStoryStage> IStoryChapter.Stages => [.. Master<RaidBossEventMapType>.GetList().Where(map => map.EventId == Id)
        .SelectMany(map => Master<RaidBossEventStageType>.GetList().Where(fort => fort.EventId == Id && fort.OwnerMapTypeId == map.Id))];

    /// <summary>Without a player nobody's castle is too small.</summary>
    public static bool CanParticipate(Player? player) => player == null || player.Field.GetCastleLevel() >= RELEASE_CASTLE_LEVEL;

    /// <summary>The first one that is open; null for none.</summary>
    public static RaidBossEventMaster? GetCurrent() => Master<RaidBossEventMaster>.GetList().Find(static raid => raid.IsReleased());

    public static RaidBossEventMaster? GetCurrent(Player player) => CanParticipate(player) ? GetCurrent() : null;

    /// <summary>Null for a player who can't take part.</summary>
    public static List<RaidBossEventMaster>? GetReleasedList(Player player) =>
        CanParticipate(player) ? Master<RaidBossEventMaster>.GetList().FindAll(static raid => raid.IsReleased()) : null;

    public void CreateMainUI() => MainUICreator!();
}

/// <summary>A number that grows evenly with a level.</summary>
[WireType]
public class LinearModel(int initialValue, int incrementValue)
{
    public LinearModel() : this(0, 0)
    {
    }

    /// <summary>At level 0.</summary>
    public int InitialValue { get; set; } = initialValue;

    public int IncrementValue { get; set; } = incrementValue;

    public int GetValue(int slope) => InitialValue + slope * IncrementValue;
}

public static class RaidBossEventUtils
{
    /// <summary>An index by chance, the more often the higher its weight; −1 when all weights are 0.</summary>
    public static int GetRandomIndex(int[] weightTable)
    {
        var rest = RandomUtils.RangeNonSync(1, weightTable.Sum() + 1);
        for (var i = 0; i < weightTable.Length; i++)
        {
            if (weightTable[i] >= rest)
                return i;
            rest -= weightTable[i];
        }
        return -1;
    }

    /// <summary>Any of them; the default when there are none.</summary>
    public static T? RandomElementAt<T>(IReadOnlyCollection<T> sequence) =>
        sequence.Count == 0 ? default : sequence.ElementAt(RandomUtils.RangeNonSync(0, sequence.Count));
}
