using Tovari.Engine;

namespace Tovari;

/// <summary>Announces new stages on the home screen, but only if the game uses a server.</summary>
public class NewOpenedStageNews
{
    public static NewOpenedStageNews Instance => World.Current.State<NewOpenedStageNews>();

    /// <summary>The player; null without a server, because there is no news then.</summary>
    private static Player? OnlinePlayer => GameLogicComponent.Instance?.UseNetwork() == true ? Player.Instance : null;

    /// <summary>
    /// Adds the news of a new main stage to the queue of the home screen, and returns whether it was added. Without a server, only marks the stage
    /// as new.
    /// </summary>
    public bool CheckSingleStagePopup()
    {
        if (Player.Instance is not { } player || !IsActivePopup(player) || player.GetNewSinglePlayerStageId() is not (>= 0 and var stageId))
            return false;
        if (OnlinePlayer != null)
        {
            return QueueNews(stageId, () =>
            {
                GameLogicComponent.Instance!.ExecutePlayerCommand(new UpdateLastOpenedSingleStageIdCommand(stageId));
                Player.Instance!.UpdateLastOpenedSingleStageId(stageId);
            });
        }
        player.UpdateLastOpenedSingleStageId(stageId);
        return false;
    }

    public void CheckSingleStagePopupAndImmediateExecution()
    {
        CheckSingleStagePopup();
        ShowQueuedNewsIfAtHome();
    }

    /// <summary>
    /// Like <see cref="CheckSingleStagePopup"/>, for the side stage that a card unlocks. Does nothing without a server, or if the player must win
    /// another stage first.
    /// </summary>
    public bool CheckSideStagePopup(CardType cardType)
        => OnlinePlayer is { } player && SideStoryData.Instance.GetStageIdByCardType(cardType) is not -1 and var stageId
            && SideStoryData.IsUnlockStage(player, stageId) && !player.OpenedSideStageIdList.Contains(stageId) && QueueNews(stageId, () =>
            {
                GameLogicComponent.Instance!.ExecutePlayerService(new UpdateOpenedSideStageCommand([stageId]));
                if (!Player.Instance!.OpenedSideStageIdList.Contains(stageId))
                    Player.Instance.OpenedSideStageIdList.Add(stageId);
            });

    public void CheckSideStagePopupAndImmediateExecution(CardType cardType)
    {
        CheckSideStagePopup(cardType);
        ShowQueuedNewsIfAtHome();
    }

    /// <summary>Explains side stories, once to each player.</summary>
    public void ShowSideStageSummaryPopup()
    {
        if (OnlinePlayer is not { IsShowSideStageSummaryPopup: false } player)
            return;
        player.IsShowSideStageSummaryPopup = true;
        GameLogicComponent.Instance!.ExecutePlayerCommand(new UpdateIsShowSideStageSummaryPopupCommand());
        var summary = new NewOpenedSideStageSummaryUIAction();
        BuildMainUIView.AddAutoPerform(summary, summary.View);
        BuildMainUIView.StartAutoPerform();
    }

    /// <summary>
    /// Returns whether new main stages are announced: the player must have begun to upgrade his castle, and be able to pay for a battle.
    /// </summary>
    private static bool IsActivePopup(Player player)
        => player.Field.Castle is { } castle && (castle.Level > 0 || castle.IsUpgrading()) && player.CanAffordBattle();

    /// <param name="onShown">Saves that the player has seen the news.</param>
    private static bool QueueNews(int stageId, Action onShown)
    {
        // The player's data only changes when the news is shown. Until then, each check would add the news again.
        if (BuildMainUIView.IsWaiting(view => view is NewOpenedStageNewsUIView { Stage.id: var id } && id == stageId))
            return false;
        var news = new NewOpenedStageNewsUIAction(stageId, onShown);
        BuildMainUIView.AddAutoPerform(news, news.View);
        return true;
    }

    private static void ShowQueuedNewsIfAtHome()
    {
        if (GUIViewNGUI.GetFirstView<BuildMainUIView>() is { Visible: true })
            BuildMainUIView.StartAutoPerform();
    }
}
