using System.Text;

namespace Tovari;

/// <summary>Stores a message for the player's next return, about a battle that was interrupted, for example by the end of the program.</summary>
internal static class UnfinishedBattle
{
    private static string Filename => GetFilename("fight");

    public static bool HasMessage => FileUtils.Exists(Filename);

    /// <summary>Called at the start of a battle. Stores a message about a retreat, in case the program ends before the battle does.</summary>
    public static void StoreRetreatMessage(string opponent) => StoreMessage($"「{opponent}」の戦いは途中で終わり、\n撤退になりました。");

    /// <summary>
    /// Like <see cref="StoreRetreatMessage"/>, for a battle on a server. Except in score events, the platoons continue there with their last orders.
    /// </summary>
    public static void StoreOnlineBattleMessage(string opponent, BattleMode mode, CampaignData.StageCategory? category)
        => StoreMessage($"「{opponent}」{(mode == BattleMode.Single ? "の" : "との")}戦いを、\n途中で離れました。\n" + (mode, category) switch
        {
            (BattleMode.Single, CampaignData.StageCategory.ScoreEvent) => "コースの続きから、また挑めます。",
            (BattleMode.Single, _) => "部隊は最後の指示のまま戦い、\n結果は街に届いています。",
            _ => "部隊は最後の指示のまま戦いました。\n結果は「戦の記録」で見られます。",
        });

    /// <summary>Returns a file name for the current server, because battles on different servers are independent.</summary>
    internal static string GetFilename(string name)
        => GameEnvironment.GetVokSettings().UseNetWork ? $"{name}-{GameLogicComponent.GetUserCertificationFilenames()[0]}" : name + ".dat";

    public static void Delete() => FileUtils.DeleteFiles([Filename]);

    /// <summary>Stores the result of a battle that ended because the player left. Its rewards have been given already.</summary>
    public static void StoreResultMessage(string opponent, BattleStatus status)
    {
        var result = status.BattleResult;
        var hasLoot = status.GetSimpleStolenResourceDict().Values.Any(static amount => amount > 0);
        StoreMessage($"「{opponent}」から撤退しました。\n" + (result.Won, hasLoot) switch
        {
            (true, true) => $"星{result.CurrentStars}つと戦利品は、受け取っています。",
            (true, false) => $"星{result.CurrentStars}つは、受け取っています。",
            (false, true) => $"破壊率{result.CurrentValue}%。戦利品は受け取っています。",
            _ => $"破壊率{result.CurrentValue}%。戦利品はありませんでした。",
        });
    }

    /// <summary>Returns the message and deletes it; null if there is no readable one.</summary>
    public static string? ReadAndDeleteMessage()
    {
        if (!HasMessage)
            return null;
        var isRead = FileUtils.LoadWithMD5(Filename, false, out var message);
        Delete();
        return isRead ? Encoding.UTF8.GetString(message!.ToArray()) : null;
    }

    /// <summary>Stores the message until the player's next return.</summary>
    public static void StoreMessage(string message) => FileUtils.SaveWithMD5(Filename, new MemoryStream(Encoding.UTF8.GetBytes(message)));
}
