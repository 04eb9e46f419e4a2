using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>At the start of a session, shows who attacked the player's base while he was away.</summary>
public class DefenceReport
{
    public static DefenceReport Instance => World.Current.State<DefenceReport>();

    public List<BattleHistorySummary> Summaries { get; private set; } = [];

    /// <summary>Trophies that the player has won or, if negative, lost in the normal battles of <see cref="Summaries"/>.</summary>
    public int NormalDifferenceTrophy { get; private set; }

    /// <summary>
    /// Requests the new attacks, each of which the server reports only once. Waits for the response, so that the report is queued before the home
    /// screen opens.
    /// </summary>
    public IEnumerator Check()
    {
        var session = GameEnvironment.GetGameLogicComponent()!;
        var command = new OpenBattleHistoryCommand(BattleHistoryType.DEFENCE, ReadDateType.DefenceReport, [BattleKind.NORMAL, BattleKind.LEAGUE]);
        var response = session.ExecuteBattleService(command)!;
        var isAnswered = false;
        session.AddFutureBlockingObservers(response, () => isAnswered = true);
        while (!isAnswered)
            yield return null;
        Summaries = response.Exception == null ? response.Result.BattleHistorySummaries?.FindAll(IsReported) ?? [] : [];
        NormalDifferenceTrophy = Summaries.Where(static attack => attack.Kind == BattleKind.NORMAL).Sum(static attack => attack.DefendPoint);
        if (Summaries.Count == 0)
            yield break;
        var report = new DefenceReportUIAction(this);
        BuildMainUIView.AddAutoPerform(report, report.View);
    }

    /// <summary>Returns whether the report includes an attack: every league battle, but normal battles only if the player had no shield.</summary>
    private static bool IsReported(BattleHistorySummary attack)
        => attack.Kind == BattleKind.LEAGUE || attack is { Kind: BattleKind.NORMAL, EnabledShield: false };
}

public class DefenceReportUIAction : GUISharedViewAction<DefenceReportUIView>
{
    public DefenceReportUIAction(DefenceReport report)
    {
        View.SetReport(report);
        OnClick("OkButton", View.Close);
    }
}

public class DefenceReportUIView : GUIPopupView
{
    private const int MAX_SHOW_SUMMARY = 4;

    public DefenceReportUIView()
    {
        (WindowType, WindowTitle) = (PopupWindowType.Large, "敵に攻め込まれました！");
        TemplatePathList.Add(GUITemplatePaths.DEFENCE_REPORT);
    }

    public void SetReport(DefenceReport report)
    {
        Properties.Add(Text("TrophyName", UIStrings.Get("BATTLE_POINT")));
        Properties.Add(Text("TrophyCount", UIUtils.ChangeValueDecorationPlus(report.NormalDifferenceTrophy)));
        for (var i = 0; i < MAX_SHOW_SUMMARY; i++)
        {
            var attack = report.Summaries.ElementAtOrDefault(i);
            var age = attack == null ? "" : UIUtils.RemainingTime(TimeService.GetAge(attack.CreateDate)) + "前";
            Properties.Add(Visible("Attacker" + i, attack != null));
            Properties.Add(PlainText("SummaryUser" + i, attack?.OwnerName, attack != null));
            Properties.Add(Text("SummaryDate" + i, age, attack != null));
        }
    }
}
