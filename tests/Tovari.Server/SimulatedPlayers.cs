namespace Tovari.Server;

/// <summary>Others to meet, so that one window is enough to play online.</summary>
internal static class SimulatedPlayers
{
    private static readonly string[] Names = ["アオイ", "ハルト", "ユズ", "レン", "サクラ", "ソウタ", "ミオ", "カイ", "ヒナ", "リク"];

    public static void Add(GameServer server, int index)
    {
        var stages = SinglePlayerData.Instance.CachedStages.Keys.Order().ToList();
        server.Accounts.CreateSimulated(id => ServerContent.LoadBase(stages[index % stages.Count], id, Names[index % Names.Length]));
    }
}
