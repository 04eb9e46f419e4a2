namespace Tovari;

/// <summary>Changes of the player's record, and the time at which they happen.</summary>
public partial class GameLogicComponent
{
    /// <summary>When the last logic step ran.</summary>
    private DateTime lastStepTime;

    /// <summary>The time for all rules. It stands still in battles against others; the tutorial always runs in the present.</summary>
    public DateTime GetCommandTime()
        => NeedFixedTime && Player.Instance is not { TutorialData.IsNotOver: true } ? BattleStartTime : TimeService.UtcNow;

    /// <summary>Without a server nothing but this machine's clock counts, and somebody may have set it back.</summary>
    private void CheckClock()
    {
        var now = TimeService.UtcNow;
        if (now < lastStepTime && !UseNetwork())
            (TutorialBackupPlayer ?? Player.Instance)?.ForgetFuture(now);
        lastStepTime = now;
    }

    /// <param name="localOnly">Runs the command at home only; it does nothing elsewhere.</param>
    public void ExecutePlayerCommand(PlayerCommand playerCommand, bool localOnly)
    {
        if (localOnly && !IsBuildMode)
            return;
        playerCommand.CommandTime = GetCommandTime();
        try
        {
            TimeService.RunAt(playerCommand.CommandTime, () => playerCommand.Execute(Player.Instance!));
        }
        catch (VokCommonException error)
        {
            // The player hears why; whoever asked for the change stops there.
            TryShowMessageBox("エラー", error.Message);
            throw;
        }
        if (!UseNetwork())
            SaveSoon();
        // Screens that close with the connection have nobody to tell. The next one brings the record as the server has it.
        else if (transportCommandExecutor != null)
            ExecutePlayerService(new PlayerExecuteCommand(playerCommand));
    }

    /// <summary>On to the next step of the tutorial, in the player's own base.</summary>
    public void SendAdvanceTutorialStepCommand()
    {
        if (TutorialBackupPlayer != null)
        {
            SetPlayerInstance(TutorialBackupPlayer);
            TutorialBackupPlayer = null;
        }
        ExecutePlayerCommand(new AdvanceTutorialStepCommand(), localOnly: false);
    }

    public void ExecutePlayerCommandIfAllowed(PlayerCommand playerCommand) => ExecutePlayerCommand(playerCommand, localOnly: true);
}
