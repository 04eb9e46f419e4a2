namespace Tovari;

/// <summary>Starts the battle of the selected stage.</summary>
public abstract partial class SelectStageBaseUIView
{
    /// <summary>Returns whether the chapter has closed. Shows the player a message in that case.</summary>
    public static bool WarnIfClosed(CampaignData.Area area)
    {
        // Written as a negation, because the date is null for chapters that never close.
        if (!(area.CloseDateTime <= TimeService.GetCurrentServerTime()))
            return false;
        new NotificationLabelUIAction("開催終了時刻を過ぎています。", UIUtils.WARNING_COLOR).Perform();
        return true;
    }

    /// <summary>Returns the stage and the player's result in it. Side stories add the data that is needed to reopen their map.</summary>
    protected virtual CampaignData.PlaySingleStageInfo GetPlaySingleStageInfo(CampaignData.Stage stage)
        => new(stage, null!, null, Player.StageResults.GetResult(stage.id));

    protected virtual void SetUpBattleInternal(CampaignData.Stage stage)
    {
        IsMoveBattle = true;
        var session = GameLogicComponent;
        session.TargetUser = session.ReturnSingleStageId = stage.id;
        session.SingleStageInfo = GetPlaySingleStageInfo(stage);
        session.SetupBattle(BattleMode.Single, isRevenge: false);
    }

    private void SetUpBattle(CampaignData.Stage stage)
    {
        if (!WarnIfClosed(Area))
            AttackMenuUIAction.CheckOrCreate(Player, RootObject, () => SetUpBattleInternal(stage), null, ignoreCost: false);
    }
}
