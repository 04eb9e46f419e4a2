using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Tells on the home screen that a new stage has opened, each stage once. Only a server's players get such news. What was told
/// stands in the player's record.
/// </summary>
public class NewOpenedStageNews
{
    public static NewOpenedStageNews Instance => World.Current.State<NewOpenedStageNews>();

    /// <summary>Null for whom there is no news.</summary>
    private static Player? Reader => GameLogicComponent.Instance?.UseNetwork() == true ? Player.Instance : null;

    /// <summary>True when there is news, which then waits for the home screen.</summary>
    public bool CheckSingleStagePopup()
        => Reader is { } player && IsActivePopup(player) && player.GetNewSinglePlayerStageId() is >= 0 and var stageId && Announce(stageId, () =>
        {
            GameLogicComponent.Instance!.ExecutePlayerCommand(new UpdateLastOpenedSingleStageIdCommand(stageId), localOnly: false);
            Player.Instance!.UpdateLastOpenedSingleStageId(stageId);
        });

    public void CheckSingleStagePopupAndImmediateExecution()
    {
        CheckSingleStagePopup();
        ShowNow();
    }

    /// <summary>The same for the side stage that the card opens. One behind a stage that isn't won yet shows that it is new when it opens.</summary>
    public bool CheckSideStagePopup(CardType cardType)
        => Reader is { } player && SideStoryData.Instance.GetStageIdByCardType(cardType) is not -1 and var stageId
            && SideStoryData.IsUnlockStage(player, stageId) && !player.OpenedSideStageIdList.Contains(stageId) && Announce(stageId, () =>
            {
                GameLogicComponent.Instance!.ExecutePlayerService(new UpdateOpenedSideStageCommand([stageId]));
                if (!Player.Instance!.OpenedSideStageIdList.Contains(stageId))
                    Player.Instance.OpenedSideStageIdList.Add(stageId);
            });

    public void CheckSideStagePopupAndImmediateExecution(CardType cardType)
    {
        CheckSideStagePopup(cardType);
        ShowNow();
    }

    /// <summary>Explains side stories, once to each player.</summary>
    public void ShowSideStageSummaryPopup()
    {
        if (Reader is not { IsShowSideStageSummaryPopup: false } player)
            return;
        player.IsShowSideStageSummaryPopup = true;
        GameLogicComponent.Instance!.ExecutePlayerCommand(new UpdateIsShowSideStageSummaryPopupCommand(), localOnly: false);
        var summary = new NewOpenedSideStageSummaryUIAction();
        BuildMainUIView.AddAutoPerform(summary, summary.View);
        BuildMainUIView.StartAutoPerform();
    }

    /// <summary>Who can't fight yet has no use for a stage.</summary>
    private static bool IsActivePopup(Player player)
        => player.Field.Castle is { } castle && (castle.Level > 0 || castle.IsUpgrading()) && player.CanAffordBattle();

    /// <param name="onShown">Notes that the player knows it.</param>
    private static bool Announce(int stageId, Action onShown)
    {
        // The record changes only when the news shows: until then every check would find it again.
        if (BuildMainUIView.IsWaiting(view => view is NewOpenedStageNewsUIView { Stage.id: var id } && id == stageId))
            return false;
        var news = new NewOpenedStageNewsUIAction(stageId, onShown);
        BuildMainUIView.AddAutoPerform(news, news.View);
        return true;
    }

    private static void ShowNow()
    {
        if (GUIViewNGUI.GetFirstView<BuildMainUIView>() is { Visible: true })
            BuildMainUIView.StartAutoPerform();
    }
}
