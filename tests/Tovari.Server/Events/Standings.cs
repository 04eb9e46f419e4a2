namespace Tovari.Server;

/// <summary>A user's place in a ranking. Ranks are counted from 1.</summary>
internal readonly record struct Place(int Rank, long UserId, long Value);

/// <summary>
/// A ranking of users, the highest value first. In a tie, the older account comes first. Only the displayed part is sorted, so that large
/// rankings are fast.
/// </summary>
internal sealed class Standings
{
    private readonly IReadOnlyCollection<(long UserId, long Value)> users;

    /// <summary>Sorted lazily: <c>Take</c> and <c>ElementAt</c> sort only the part that they need.</summary>
    private readonly IOrderedEnumerable<(long UserId, long Value)> sortedUsers;

    public Standings(IReadOnlyCollection<(long UserId, long Value)> users, int displayedCount)
    {
        (this.users, sortedUsers) = (users, users.OrderByDescending(static user => user.Value).ThenBy(static user => user.UserId));
        TopPlaces = [.. sortedUsers.Take(displayedCount).Select(static (user, index) => new Place(index + 1, user.UserId, user.Value))];
    }

    public Place[] TopPlaces { get; }

    public int FindIndexInTop(long userId) => Array.FindIndex(TopPlaces, place => place.UserId == userId);

    /// <summary>Returns the user's place, even below <see cref="TopPlaces"/>; null if he isn't in the ranking.</summary>
    public Place? Find(long userId)
    {
        if (users.FirstOrDefault(user => user.UserId == userId) is not { UserId: > 0 } own)
            return null;
        return new(1 + users.Count(other => other.Value > own.Value || other.Value == own.Value && other.UserId < userId), userId, own.Value);
    }

    public Place? GetPlace(int rank)
        => rank < 1 || rank > users.Count ? null : sortedUsers.ElementAt(rank - 1) is var user ? new(rank, user.UserId, user.Value) : null;
}
