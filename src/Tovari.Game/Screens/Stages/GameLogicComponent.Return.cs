namespace Tovari;

/// <summary>Leaves battles and opens the screens that follow.</summary>
public partial class GameLogicComponent
{
    /// <summary>Leaves the battle. Asks for confirmation if the assault has begun, and always in league battles.</summary>
    /// <param name="callback">Called when the player is home. Not called if he has to confirm.</param>
    public void TryEndBattle(GUISafeFixedView guiFixedView, Action? callback, bool isCreateField)
    {
        if (IsBattleMode || BattleMode == Tovari.BattleMode.League)
        {
            new StopBattleButtonUIAction(guiFixedView).Perform();
            return;
        }
        if (MustReportCancellation)
        {
            AddFutureBlockingObservers(ExecuteBattleService(new BattleCancelCommand()), () => TryEndBattleInternal(callback, isCreateField));
            return;
        }
        RequestIgnoredReinforcements();
        TryEndBattleInternal(callback, isCreateField);
    }

    /// <summary>Returns home from a battle, and then opens the map or the event of the stage <see cref="ReturnSingleStageId"/>.</summary>
    public void ReturnToSelectStageUI(Player player, int battleResultStar)
        => ReturnToBuildMode(false, () => CreateReturnToSelectStageUI(
            player, () => BattleSummaryUIAction.CheckAndCreate(battleResultStar, player.Field.GetCastleLevel())));

    /// <summary>Opens the map or the event to which the stage <see cref="ReturnSingleStageId"/> belongs.</summary>
    /// <param name="isAfterReplay">Whether the player has only watched a replay. A score event then doesn't offer its next battle.</param>
    public void CreateReturnToSelectStageUI(Player player, Action? extraUiAction, bool isAfterReplay = false) => GuaranteeCampaignDataAndExecute(() =>
    {
        var (stageId, stageInfo) = (ReturnSingleStageId, SingleStageInfo);
        var category = AllStoryData.GetCategory(stageId);
        var isEvent = category is CampaignData.StageCategory.ScoreEvent or CampaignData.StageCategory.RaidBossEvent;
        CheckAttackMenuUIAction.TryPerform(player, isEvent ? AttackMenuUIView.Tab.Event : AttackMenuUIView.Tab.Normal, null);
        switch (category)
        {
            case CampaignData.StageCategory.SingleStage:
                new SelectStageUIAction(stageId).Perform();
                break;
            case CampaignData.StageCategory.SideStory:
                ReturnToSideStory(player, AllStoryData.GetAreaByStageId(stageId), stageInfo, extraUiAction);
                return;
            case CampaignData.StageCategory.LimitedStory:
                new SelectLimitedStoryStageUIAction(AllStoryData.GetAreaByStageId(stageId)).Perform();
                break;
            case CampaignData.StageCategory.ScoreEvent:
                ScoreEventMainUIAction.CreateAndPerform(AllStoryData.GetStageById(stageId).areaId, isAfterBattle: !isAfterReplay, isShowRule: false, extraUiAction);
                return;
            case CampaignData.StageCategory.RaidBossEvent:
                RaidBossEventMainUIAction.Create(new() { IsAfterBattle = true, StageId = stageId, OnPerformed = extraUiAction });
                return;
            default:
                LogService.LogError("動作が未実装? StageCategory :" + category);
                return;
        }
        extraUiAction?.Invoke();
    });

    /// <summary>Leaves a battle and returns to the town.</summary>
    /// <param name="isCreateField">Whether to build the town's field now. If not, the next screen builds it when needed.</param>
    public void TryEndBattleInternal(Action? callback, bool isCreateField)
    {
        ClearBattleSuspendSaveData();
        if (isCreateField)
            BuildMainUIAction.TransitionAndCreate(null, callback, GameMode.BUILD, null);
        else
            StartTransitionPart(battleEnding.ShowHome(callback));
    }

    /// <summary>
    /// Opens a side story's stages on top of the details of the card from which the player had opened them, or on top of the list of characters.
    /// </summary>
    private static void ReturnToSideStory(Player player, CampaignData.Area area, CampaignData.PlaySingleStageInfo? stageInfo, Action? extraUiAction)
    {
        if (player.Cards.Find(card => card.Equals(stageInfo?.SelectedCard)) is not { } hero)
        {
            OpenCardList(new SelectSideStoryAreaUIAction(CardBoxUIAction.SelectSideStoryAreaState()), ShowStages);
            return;
        }
        new CardMenuUIAction().Perform();
        OpenCardList(new CardBoxUIAction(CardBoxUIAction.GetBasicState(), CardBoxType.CardList), () =>
        {
            new CardDetailsUIAction(hero, player, null, previewMode: false).Perform();
            ShowStages();
        });

        void ShowStages()
        {
            new SelectSideStoryStageUIAction(area, stageInfo?.GotCardIdList ?? [], stageInfo?.SelectedCard).Perform();
            extraUiAction?.Invoke();
        }
    }

    /// <param name="onCardsCreated">Called when the list has its cards. If another list opened before that, the remaining cards wouldn't be
    /// created.</param>
    private static void OpenCardList<T>(InventoryUIAction<T, Card> list, Action onCardsCreated) where T : CardBoxUIView, new()
    {
        // Prolongs the loading until the next windows are open. A message about the battle's rewards appears when the loading ends, and these windows
        // would close it.
        var load = Loader.StartLoad();
        list.View.DestroyedObservers += load.Dispose;
        list.View.CreatedSuviewObservers += OnCreated;
        list.Perform();

        void OnCreated()
        {
            list.View.CreatedSuviewObservers -= OnCreated;
            using (load)
                onCardsCreated();
        }
    }
}
