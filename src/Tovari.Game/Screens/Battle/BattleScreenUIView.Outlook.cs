namespace Tovari;

/// <summary>
/// During the assault, notifies the player if he has no headquarters, no units on the field or only units too weak to win a star, and lets him end
/// the battle.
/// </summary>
public partial class BattleScreenUIView
{
    /// <summary>Predicts whether the player can still win a star.</summary>
    private BattleOutlook? outlook;

    private void StartOutlookUpdates()
    {
        outlook = new BattleOutlook(field!.BattlePlayer!);
        battleStatus!.TimeChangeObservers += UpdateOutlook;
    }

    private void UpdateOutlook()
    {
        var (prospect, isWon) = (outlook!.Update(), battleStatus!.BattleResult.Won);
        var notice = (prospect, isWon) switch
        {
            _ when hq == null => "自陣がまだありません。置く場所をクリックしてください。",
            (BattleOutlook.Prospect.NoUnits, true) => "残りの隊も出せます。星と戦利品は持ち帰れます。",
            (BattleOutlook.Prospect.NoUnits, false) => "戦う隊がいません。残りの隊を出しましょう。",
            (BattleOutlook.Prospect.TooWeak, _) => field!.BattlePlayer!.BattleContinueStatus.CanSummon
                ? "このままでは星に届きません。残りの隊を出しましょう。"
                : "もう星には届きません。撤退して立て直しましょう。",
            _ => null,
        };
        var buttonText = isWon ? "戦を終える" : "撤退";
        UpdateProperty(Text(StopBattleButtonName, buttonText));
        UpdateProperty(Text("OutlookLabel", notice ?? ""));
        UpdateProperty(Text("OutlookButton", buttonText));
        if (notice != null)
            battleLesson?.Hide();
        SetVisible("Outlook", notice != null && !battleStatus.IsBattleOver);
    }
}
