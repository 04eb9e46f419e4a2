namespace Tovari;

/// <summary>From the chosen stage to its battle.</summary>
public abstract partial class SelectStageBaseUIView
{
    /// <summary>Whether the chapter's time is over. Tells the player so.</summary>
    public static bool RefusesAfterEnd(CampaignData.Area area)
    {
        if (!(area.CloseDateTime <= TimeService.GetCurrentServerTime()))
            return false;
        new NotificationLabelUIAction("開催終了時刻を過ぎています。", UIUtils.WARNING_COLOR).Perform();
        return true;
    }

    /// <summary>What the session keeps of the stage, to lead back here after the battle.</summary>
    protected virtual CampaignData.PlaySingleStageInfo GetPlaySingleStageInfo(CampaignData.Stage stage)
        => new(stage, null!, null, Player.StageResults.GetResult(stage.id));

    protected virtual void SetUpBattleInternal(CampaignData.Stage stage)
    {
        IsMoveBattle = true;
        var session = GameLogicComponent;
        session.TargetUser = session.ReturnSingleStageId = stage.id;
        // The player's result may have changed since the stage was fought last.
        session.SingleStageInfo = GetPlaySingleStageInfo(stage);
        session.SetupBattle(BattleMode.Single, isRevenge: false);
    }

    private void SetUpBattle(CampaignData.Stage stage)
    {
        if (!RefusesAfterEnd(Area))
            AttackMenuUIAction.CheckOrCreate(Player, RootObject, () => SetUpBattleInternal(stage), null, ignoreCost: false);
    }
}
