using Tovari;

namespace Velmora.RaidBossEvent;

/// <summary>A raid boss event, in which players plan maps and attack them together.</summary>
[WireType]
public class RaidBossEventMaster : IEventMaster, IEndDate, IStoryChapter
{
    public const int RELEASE_CASTLE_LEVEL = 1;

    public static readonly TimeSpan AGGREGATE_TIME_SPAN = TimeSpan.FromMinutes(10);

    /// <summary>Opens the event's main screen. Set by the game, because the model can't reference screens.</summary>
    public static Action? MainUICreator { get; set; }

    public int Id { get; set; }

    public string Title { get; set; } = "";

    public DateTime ReleaseDate { get; set; }

    public DateTime EndDate { get; set; }

    public DateTime CloseDate { get; set; }

    public int[] StoryIds { get; set; } = [];

    /// <summary>Price in wheat for planning a map, depending on the player's raid level.</summary>
    public LinearModel CreateMapCost { get; set; } = new();

    /// <summary>Prizes by the total event points that they require.</summary>
    public Dictionary<long, List<ItemSet>> PointPrizes { get; set; } = [];

    public IntRangeDictionary<List<ItemSet>> TotalPointRankingPrizes { get; set; } = new();

    /// <summary>Number of levels by which a player can lower his raid level in one step.</summary>
    public int LevelDownValue { get; set; }

    /// <summary>How often a player may lower his level per day.</summary>
    public int LevelDownLimit { get; set; }

    /// <summary>The hour (UTC) at which the day for <see cref="LevelDownLimit"/> begins.</summary>
    public int LevelDownLimitResetHours { get; set; }

    public TimeSpan AggregateTimeSpan => AGGREGATE_TIME_SPAN;

    public string UITexturesFolderName => "RaidBossEvent";

    public int ReleaseCastleLevel => RELEASE_CASTLE_LEVEL;

    /// <summary>Never, because the event has no rewards for clear times.</summary>
    DateTime IStoryChapter.ClearTimeRewardReleaseDateTime => DateTime.MaxValue;

    /// <summary>All forts of the event, grouped by map type.</summary>
    IReadOnlyList<IStoryStage> IStoryChapter.Stages => [.. Master<RaidBossEventMapType>.GetList().Where(map => map.EventId == Id)
        .SelectMany(map => Master<RaidBossEventStageType>.GetList().Where(fort => fort.EventId == Id && fort.OwnerMapTypeId == map.Id))];

    /// <summary>Returns whether the player's castle has the required level; always true without a player.</summary>
    public static bool CanParticipate(Player? player) => player == null || player.Field.GetCastleLevel() >= RELEASE_CASTLE_LEVEL;

    /// <summary>Returns the first event that players can see now; null for none.</summary>
    public static RaidBossEventMaster? GetCurrent() => Master<RaidBossEventMaster>.GetList().Find(static raid => raid.IsReleased());

    public static RaidBossEventMaster? GetCurrent(Player player) => CanParticipate(player) ? GetCurrent() : null;

    /// <summary>Returns the events that players can see now; null if the player's castle level is too low.</summary>
    public static List<RaidBossEventMaster>? GetReleasedList(Player player) =>
        CanParticipate(player) ? Master<RaidBossEventMaster>.GetList().FindAll(static raid => raid.IsReleased()) : null;

    public void CreateMainUI() => MainUICreator!();
}

/// <summary>A value that grows linearly with a level.</summary>
[WireType]
public class LinearModel(int initialValue, int incrementValue)
{
    public LinearModel() : this(0, 0)
    {
    }

    /// <summary>The value at level 0.</summary>
    public int InitialValue { get; set; } = initialValue;

    public int IncrementValue { get; set; } = incrementValue;

    /// <param name="slope">The level.</param>
    public int GetValue(int slope) => InitialValue + slope * IncrementValue;
}

public static class RaidBossEventUtils
{
    /// <summary>Returns a random index, with probabilities proportional to the weights; −1 if all weights are 0.</summary>
    public static int GetRandomIndex(int[] weightTable)
    {
        var remaining = RandomUtils.RangeNonSync(1, weightTable.Sum() + 1);
        for (var i = 0; i < weightTable.Length; i++)
        {
            if (weightTable[i] >= remaining)
                return i;
            remaining -= weightTable[i];
        }
        return -1;
    }

    /// <summary>Returns a random element; the default value for an empty collection.</summary>
    public static T? RandomElementAt<T>(IReadOnlyCollection<T> sequence) =>
        sequence.Count == 0 ? default : sequence.ElementAt(RandomUtils.RangeNonSync(0, sequence.Count));
}
