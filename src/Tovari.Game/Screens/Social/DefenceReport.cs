using Tovari.Engine;

namespace Tovari;

/// <summary>Tells the player on his return who attacked his base meanwhile.</summary>
public class DefenceReport
{
    private const int MAX_SHOW_SUMMARY = 4;

    public static DefenceReport Instance => World.Current.State<DefenceReport>();

    /// <summary>The server tells of each attack once.</summary>
    public void Check()
    {
        var session = GameEnvironment.GetGameLogicComponent()!;
        var command = new OpenBattleHistoryCommand(BattleHistoryType.DEFENCE, ReadDateType.DefenceReport, [BattleKind.NORMAL, BattleKind.LEAGUE]);
        session.WhenAnswered(session.ExecuteBattleService(command), static histories =>
        {
            var attacks = histories.BattleHistorySummaries?.FindAll(IsFelt) ?? [];
            if (attacks.Count == 0)
                return;
            var report = new MessageBoxUIAction("敵に攻め込まれました！", Describe(attacks), popupType: GUIPopupView.PopupWindowType.Large);
            BuildMainUIView.AddAutoPerform(report, report.View);
        });
    }

    /// <summary>A shield takes the harm out of all but league battles.</summary>
    private static bool IsFelt(BattleHistorySummary attack)
        => attack.Kind == BattleKind.LEAGUE || attack is { Kind: BattleKind.NORMAL, EnabledShield: false };

    private static string Describe(List<BattleHistorySummary> attacks)
    {
        var trophies = attacks.Where(static attack => attack.Kind == BattleKind.NORMAL).Sum(static attack => attack.DefendPoint);
        var lines = attacks.Take(MAX_SHOW_SUMMARY).Select(static attack =>
            $"{attack.OwnerName}  {UIUtils.RemainingTime(TimeService.GetAge(attack.CreateDate), TimeLabelStyle.Standard, true, false)}前");
        return string.Join('\n', [.. lines, "", $"{UIUtils.GetUIString("BATTLE_POINT")} {UIUtils.ChangeValueDecorationPlus(trophies)}"]);
    }
}
