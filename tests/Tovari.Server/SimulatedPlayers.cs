namespace Tovari.Server;

/// <summary>Creates players that the server plays itself, so that a single user has friends and opponents.</summary>
internal static class SimulatedPlayers
{
    private static readonly string[] Names = ["アオイ", "ハルト", "ユズ", "レン", "サクラ", "ソウタ", "ミオ", "カイ", "ヒナ", "リク"];

    /// <summary>The team of every simulated player. The player's index decides which card comes first and is his leader.</summary>
    private static readonly int[] CardIds = [4001601, 4002301, 5000201, 4003201, 4000601];

    public static void Add(GameServer server, int index)
    {
        var stages = SinglePlayerData.Instance.CachedStages.Keys.Order().ToList();
        var account = server.Accounts.CreateSimulated(id => ServerContent.LoadBase(stages[index % stages.Count], id, Names[index % Names.Length]));
        account.LastAccess = TimeService.UtcNow;
        server.ChangePlayer(account, player =>
        {
            player.CreateEmptyTeams();
            var previousCount = player.Cards.Count;
            player.InitializeCards(account.Id, [.. Enumerable.Range(index, CardIds.Length).Select(static i => CardIds[i % CardIds.Length])]);
            player.Teams[0].CardList.Clear();
            player.Teams[0].CardList.AddRange(player.Cards.Skip(previousCount));
            // A castle for reinforcements, so that friends can send units.
            player.Field.CreateMapElement(player.Field.Castle!.MapPosition, MapType.ReinforcementCastle, 0, 0, findEmpty: true, nullIfNoSpace: true)
                ?.InitializeCommonContext();
            if (index % 2 == 1)
                TownUpgrades.Start(player.Field, 2);
        });
    }
}
