namespace Tovari;

/// <summary>The properties and methods of a ranking that don't depend on the type of its rows.</summary>
public interface IRanking
{
    const int COUNT_PER_PAGE = 20;

    RankingUserData[]? Rankers { get; }

    RankingUserData? Myself { get; }

    /// <summary>The place that a player who isn't listed should reach next. The UI shows this row above his own.</summary>
    RankingUserData? ShownBorder { get; }

    int MyRankerIndex { get; }

    DateTime CachedDateTime { get; set; }

    int GetPageCount();
}

/// <summary>A ranking: the best players, shown in pages, and the player's own row.</summary>
public abstract class RankingData<TRow, TTable>(TRow[]? rankers, TRow? myself, int myRankerIndex) : IRanking
    where TRow : RankingUserData, IFlatSerializable<TTable>, new()
    where TTable : Table
{
    /// <summary>Maximum number of players that a ranking lists.</summary>
    public const int RANKING_BORDER = 100;

    public const int COUNT_PER_PAGE = IRanking.COUNT_PER_PAGE;

    /// <summary>The player's own row, used if he isn't among the listed players.</summary>
    protected TRow? myself = myself;

    /// <summary>The listed players in display order; null or empty for none.</summary>
    public TRow[]? Rankers { get; set; } = rankers;

    /// <summary>Index of the player's own row in <see cref="Rankers"/>; -1 if he isn't listed.</summary>
    public int MyRankerIndex { get; set; } = myRankerIndex;

    /// <summary>When the client received the ranking, in UTC.</summary>
    public DateTime CachedDateTime { get; set; }

    public TRow? Myself => Rankers?.ElementAtOrDefault(MyRankerIndex) ?? myself;

    public TRow? Border => Rankers?.LastOrDefault();

    public virtual RankingUserData? ShownBorder => Border;

    RankingUserData[]? IRanking.Rankers => Rankers;

    RankingUserData? IRanking.Myself => Myself;

    /// <summary>-1 when the player isn't listed.</summary>
    public int MyPageIndex => Rankers == null ? -1 : GetPageIndex(MyRankerIndex);

    /// <summary>Returns -1 for the index -1.</summary>
    public static int GetPageIndex(int rankerIndex) => ((rankerIndex + COUNT_PER_PAGE) / COUNT_PER_PAGE) - 1;

    public int GetPageCount() => ((Rankers?.Length ?? 0) + COUNT_PER_PAGE - 1) / COUNT_PER_PAGE;

    protected static TRow[]? ReadRows(int length, Func<int, TTable?> getRow) =>
        length == 0 ? null : FlatArray.Deserialize<TRow, TTable>(length, getRow);

    protected static TRow? ReadRow(TTable? table)
    {
        if (table == null)
            return null;
        var row = new TRow();
        row.Deserialize(table);
        return row;
    }

    protected static Offset<TTable> WriteRow(FlatBufferBuilder fbb, TRow? row) => row?.Serialize(fbb, false) ?? default;
}

/// <summary>One row of a ranking.</summary>
public abstract class RankingUserData(int rank, int leaderCardTypeId, long userId, string? userName)
{
    /// <summary>1 for the best.</summary>
    public int Rank { get; set; } = rank;

    public long UserId { get; set; } = userId;

    public int LeaderCardTypeId { get; set; } = leaderCardTypeId;

    public string? UserName { get; set; } = userName;
}

public abstract class EventRankingData<TRow, TTable>(int eventId, TRow[]? rankers, TRow? myself, int myRankerIndex, TRow? nextBorder)
    : RankingData<TRow, TTable>(rankers, myself, myRankerIndex)
    where TRow : EventRankingUserData, IFlatSerializable<TTable>, new()
    where TTable : Table
{
    public int EventId { get; set; } = eventId;

    /// <summary>For a player who isn't listed: the row of the lowest place with better prizes than his; null for none.</summary>
    public TRow? NextBorder { get; set; } = nextBorder;

    public override RankingUserData? ShownBorder => NextBorder ?? Border;

    /// <param name="create">Creates the table from the event's id, the rankers, the player's own row, its index and the next border.</param>
    protected Offset<T> Write<T>(
        FlatBufferBuilder fbb, bool finalize, Func<FlatBufferBuilder, ReadOnlySpan<Offset<TTable>>, VectorOffset> createRankers,
        Func<FlatBufferBuilder, int, VectorOffset, Offset<TTable>, int, Offset<TTable>, Offset<T>> create, Action<FlatBufferBuilder, Offset<T>> finish) where T : Table
    {
        var rankers = createRankers(fbb, FlatArray.Serialize(fbb, Rankers ?? []));
        var ranking = create(fbb, EventId, rankers, WriteRow(fbb, Myself), MyRankerIndex, WriteRow(fbb, NextBorder));
        if (finalize)
            finish(fbb, ranking);
        return ranking;
    }

    protected void Read(int eventId, TRow[]? rankers, TTable? own, int myRankerIndex, TTable? nextBorder)
    {
        (EventId, Rankers, MyRankerIndex) = (eventId, rankers, myRankerIndex);
        (myself, NextBorder) = (ReadRow(own), ReadRow(nextBorder));
    }
}

/// <summary>A player's place in the ranking of an event.</summary>
public abstract class EventRankingUserData(int rank, int leaderCardTypeId, long userId, string? userName, long score, long courseResultId)
    : RankingUserData(rank, leaderCardTypeId, userId, userName)
{
    public long Score { get; set; } = score;

    /// <summary>Id of the player's best run, used to request its replays; 0 if there is none.</summary>
    public long CourseResultId { get; set; } = courseResultId;
}
