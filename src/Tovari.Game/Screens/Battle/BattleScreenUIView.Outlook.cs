namespace Tovari;

/// <summary>Notifies the player when waiting won't improve his result any more, and lets him end the battle.</summary>
public partial class BattleScreenUIView
{
    private BattleOutlook? outlook;

    private void WatchOutlook()
    {
        outlook = new BattleOutlook(field!.BattlePlayer!);
        battleStatus!.TimeChangeObservers += ShowOutlook;
    }

    private void ShowOutlook()
    {
        var (prospect, isWon) = (outlook!.Update(), battleStatus!.BattleResult.Won);
        var notice = (prospect, isWon) switch
        {
            _ when hq == null => "自陣がまだありません。置く場所をクリックしてください。",
            (BattleOutlook.Prospect.NobodyFights, true) => "戦う隊がいません。星と戦利品は持ち帰れます。",
            (BattleOutlook.Prospect.NobodyFights, false) => "戦う隊がいません。残りの隊を出しましょう。",
            (BattleOutlook.Prospect.TooFew, _) => field!.BattlePlayer!.BattleContinueStatus.CanSummon
                ? "このままでは星に届きません。残りの隊を出しましょう。"
                : "もう星には届きません。撤退して立て直しましょう。",
            _ => null,
        };
        var leave = isWon ? "戦を終える" : "撤退";
        UpdateProperty(Text(StopBattleButtonName, leave));
        UpdateProperty(Text("OutlookLabel", notice ?? ""));
        UpdateProperty(Text("OutlookButton", leave));
        if (notice != null)
            battleLesson?.Hide();
        SetVisible("Outlook", notice != null && !battleStatus.IsBattleOver);
    }
}
