namespace Tovari;

/// <summary>Executes player commands, which change the player's record, and defines the time for them.</summary>
public partial class GameLogicComponent
{
    /// <summary>Time of the last logic step.</summary>
    private DateTime lastStepTime;

    /// <summary>
    /// Returns the current time for the game rules. It is fixed in battles against other players and while a base is scouted, but never in the
    /// tutorial.
    /// </summary>
    public DateTime GetCommandTime()
        => NeedFixedTime && Player.Instance is not { TutorialData.IsNotOver: true } ? BattleStartTime : TimeService.UtcNow;

    /// <summary>In a game without a server, corrects the player's record if the clock of this machine was set back.</summary>
    private void HandleClockSetBack()
    {
        var now = TimeService.UtcNow;
        if (now < lastStepTime && !UseNetwork())
            (TutorialBackupPlayer ?? Player.Instance)?.ResetFutureStartTimes(now);
        lastStepTime = now;
    }

    /// <param name="localOnly">Whether to ignore the command outside the player's own base.</param>
    public void ExecutePlayerCommand(PlayerCommand playerCommand, bool localOnly = false)
    {
        if (localOnly && !IsBuildMode)
            return;
        playerCommand.CommandTime = GetCommandTime();
        try
        {
            TimeService.RunWithCommandTime(playerCommand.CommandTime, () => playerCommand.Execute(Player.Instance!));
        }
        catch (VokCommonException error)
        {
            // Show the reason to the player, and stop the caller.
            TryShowMessageBox("エラー", error.Message);
            throw;
        }
        if (!UseNetwork())
            SaveSoon();
        // At the end of a session, the connection closes before the screens. The last commands of these screens aren't sent.
        else if (transportCommandExecutor != null)
            ExecutePlayerService(new PlayerExecuteCommand(playerCommand));
    }

    /// <summary>Advances the tutorial. If a tutorial map has replaced the player's own record, restores it first.</summary>
    public void SendAdvanceTutorialStepCommand()
    {
        if (TutorialBackupPlayer != null)
        {
            SetPlayerInstance(TutorialBackupPlayer);
            TutorialBackupPlayer = null;
        }
        ExecutePlayerCommand(new AdvanceTutorialStepCommand());
    }

    /// <summary>Ignores the command outside the player's own base.</summary>
    public void ExecutePlayerCommandIfAllowed(PlayerCommand playerCommand) => ExecutePlayerCommand(playerCommand, localOnly: true);
}
