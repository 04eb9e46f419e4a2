namespace Tovari;

/// <summary>Shows the player why a team can't fight.</summary>
public class TeamHasErrorUIAction : GUISharedViewAction<TeamHasErrorUIView>
{
    /// <param name="teamIndex">Index of the team, or −1 for the team that is selected for battles.</param>
    /// <param name="isEnableTransition">Whether the button opens the screen for editing the team.</param>
    public TeamHasErrorUIAction(Player player, Action? onCloseCallback, int teamIndex, bool isEnableTransition)
    {
        var team = teamIndex == -1 ? player.SelectedTeam : player.Teams[teamIndex];
        var key = team.GetErrorType(player) switch
        {
            TeamErrorType.Empty or TeamErrorType.NoAttacker => "TEAM_NO_ATTACKER",
            TeamErrorType.CostOver => "TEAM_COST_OVER",
            TeamErrorType.DuplicateCardType => "TEAM_DUPLICATE_CARD_TYPE",
            _ => throw new VokCommonException("未定義です"),
        };
        View.Initialize("部隊編成エラー", UIStrings.Get(key) + UIStrings.Get("TEAM_ERROR_DIALOG"), onCloseCallback);
        if (isEnableTransition)
        {
            OnClick("Button", () => new EditTeamUIAction(player.TutorialData.IsNotOver, teamIndex).Perform());
        }
    }
}

public class TeamHasErrorUIView : GUISinglePopupView
{
    private Action? onCloseCallback;

    public void Initialize(string title, string message, Action? onCloseCallback)
    {
        TemplatePathList.Add(GUITemplatePaths.TEAM_HAS_ERROR);
        WindowTitle = title;
        Properties.Add(Text("Message", message));
        this.onCloseCallback = onCloseCallback;
    }

    public override void Close()
    {
        var callback = onCloseCallback;
        onCloseCallback = null;
        callback?.Invoke();
        base.Close();
    }
}
