using System.Diagnostics.CodeAnalysis;

namespace Tovari;

/// <summary>The conditions that concern other players.</summary>
public partial class NaviSystem
{
    private const int FewFriendsLimit = 10;

    private static FriendCache Friends => FriendCache.Instance;

    /// <summary>Whether the game uses a server, and all friend requests by the player have been answered.</summary>
    private static bool ShouldSuggestFriendRequests => GameEnvironment.GetGameLogicComponent()!.UseNetwork() && Friends.SentFriendRequestsCount == 0;

    private static bool HasReinforcementRequestsFromFriends => !Friends.FriendIsEmpty() && TimeLineCache.GetOwn().HasReinforcementTweet(withoutMyself: true);

    /// <summary>Returns whether the reinforcement castle is empty. Always false before the player has won the first stage.</summary>
    private static bool HasEmptyReinforcementCastle(Player player, [NotNullWhen(true)] out ReinforcementCastle? castle)
    {
        castle = player.Field.GetAnyMapElement<ReinforcementCastle>();
        return castle is { IsEmpty: true } && Story.IsClearStage(player, 0, 0);
    }
}
