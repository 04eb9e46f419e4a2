using System.Text;

namespace Tovari;

/// <summary>
/// What became of a battle in which the program was closed or died, for the player's return. Only without a server, which ends
/// battles by itself.
/// </summary>
internal static class UnfinishedBattle
{
    private const string Filename = "fight.dat";

    /// <summary>Until it ends, every way out of the program is a retreat.</summary>
    public static void Begin(string opponent) => Write($"「{opponent}」の戦いは途中で終わり、\n撤退になりました。");

    public static void Forget() => FileUtils.DeleteFiles([Filename]);

    /// <summary>The battle was ended in good order, and has paid.</summary>
    public static void GiveUp(string opponent, BattleStatus status)
    {
        var result = status.BattleResult;
        var hasLoot = status.GetSimpleStolenResourceDict().Values.Any(static amount => amount > 0);
        Write($"「{opponent}」から撤退しました。\n" + (result.Won, hasLoot) switch
        {
            (true, true) => $"星{result.CurrentStars}つと戦利品は、受け取っています。",
            (true, false) => $"星{result.CurrentStars}つは、受け取っています。",
            (false, true) => $"破壊率{result.CurrentValue}%。戦利品は受け取っています。",
            _ => $"破壊率{result.CurrentValue}%。戦利品はありませんでした。",
        });
    }

    public static void Tell()
    {
        if (Take() is { } message)
            GameLogicComponent.TryShowMessageBox("前回の戦い", message);
    }

    /// <summary>Null when all battles ended as they should. It is told once.</summary>
    public static string? Take()
    {
        if (!FileUtils.Exists(Filename))
            return null;
        var isRead = FileUtils.LoadWithMD5(Filename, false, out var message);
        Forget();
        return isRead ? Encoding.UTF8.GetString(message!.ToArray()) : null;
    }

    private static void Write(string message) => FileUtils.SaveWithMD5(Filename, new MemoryStream(Encoding.UTF8.GetBytes(message)));
}
