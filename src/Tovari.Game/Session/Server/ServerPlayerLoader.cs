namespace Tovari;

/// <summary>Loads the player's record from the server after the login.</summary>
internal sealed class ServerPlayerLoader(GameLogicComponent session)
{
    /// <param name="start">Starts the game with the record. Additional data may arrive later. Until then, the player's input is blocked.</param>
    public void Begin(Action<Player> start)
    {
        MoveSceneKPIManager.Instance.Initialize();
        new ServerNotificationHandler(session).RegisterConnectionHandlers();
        FetchPlayer(start);
        // Requested in advance, so that commands for these services can be sent without delay.
        session.CacheServiceExecutor<FriendService>(null);
        session.CacheServiceExecutor<QuestService>(null);
        session.CacheServiceExecutor<BattleService>(null);
        session.CacheServiceExecutor<CampaignService>(null);
    }

    private void FetchPlayer(Action<Player> start)
        => session.WhenAnswered(session.ExecutePlayerService(new GetPlayerCommand()), player =>
        {
            session.WhenAnswered(session.ExecutePlayerService(new GetOpenedSideStageCommand()), stages => player.OpenedSideStageIdList = stages);
            session.WhenAnswered(session.ExecutePlayerService(new GetGotHasCardListCommand()), types => player.GotCardTypeIdList = types);
            session.WhenAnswered(session.ExecuteStoryService(new GetStoryDatabaseCommand()), stories =>
            {
                session.StoryDatabase = stories;
                session.UpdateUnreadEventStoryCount();
            });
            session.WhenAnswered(session.ExecuteCampaignService(new GetNotPlayStageListCommand()), stages => MarkNewStages(player, stages));
            start(player);
        });

    /// <summary>Stores the stages that the player hasn't tried yet. The main story has at most one; −1 stands for none.</summary>
    private static void MarkNewStages(Player player, List<int> stageIds)
    {
        foreach (var stageId in stageIds)
        {
            switch (AllStoryData.GetCategory(stageId))
            {
                case CampaignData.StageCategory.SingleStage when player.NotPlaySingleStageId == -1:
                    player.NotPlaySingleStageId = stageId;
                    break;
                case CampaignData.StageCategory.SingleStage:
                    LogService.LogWarning(
                        "未プレイの本伝が複数存在します。仕様上存在しないはずなので、一部挙動がおかしくなる可能性があります。 StageId = " + stageId);
                    break;
                case CampaignData.StageCategory.SideStory when !player.NotPlaySideStageIdList.Contains(stageId):
                    player.NotPlaySideStageIdList.Add(stageId);
                    break;
            }
        }
    }
}
