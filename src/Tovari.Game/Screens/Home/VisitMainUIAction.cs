/*
 * Switches the game to another player's base and back, and shows the controls used there. Visit
 * and ScoutForTournament ask the server for the base through SendRequest, store its owner in the
 * session's TargetPlayer and start the transition to the matching game mode. The constructor reads
 * TargetPlayer and the mode to fill the labels, so both must be set before an instance is created.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Opens the screen for visiting or scouting another player's base.</summary>
public class VisitMainUIAction : GUISharedViewAction<VisitMainUIView>
{
    private readonly Player target;

    public VisitMainUIAction()
    {
        // Kept in a field so that the menu later asks for the player this screen was built for,
        // whatever TargetPlayer holds by then.
        target = GameLogicComponent.TargetPlayer!;
        SoundManager.SceneManagerComp?.ChangeScene(SoundScene.FIELD, false, false);
        OnClick("ReturnButton", ReturnHome);
        Properties.Add(new GUIControllerInfo { Name = "MenuButton", ClickEvent = _ => ShowMenu(), Visible = !GameLogicComponent.IsScoutMode });
        Properties.Add(PlainText("NameLabel", target.Name));
        // When scouting, the badge shows the opponent's class in the tournament.
        var (badge, step) = GameLogicComponent is { IsScoutMode: true, TournamentEnemy.TournamentClass: var rank }
            ? (UIUtils.GetClassMiniSpriteName(rank), UIUtils.GetClassSpriteNum(rank))
            : (UIUtils.GetSmallRankSpriteName(target.RankType), UIUtils.GetRankSpriteNum(target.RankType));
        Properties.Add(Picture("RankIcon", badge));
        Properties.Add(Picture("RankNumSprite", step));
    }

    /// <summary>Visits another player. If the server refuses, an error message is shown instead.</summary>
    public static void Visit(long userId) => SendRequest(GameEnvironment.GetGameLogicComponent()!.ExecutePlayerService(new RequestVisitStartCommand(userId)), static player =>
    {
        GameEnvironment.GetGameLogicComponent()!.TargetPlayer = player;
        BuildMainUIAction.TransitionAndCreate(null, null, GameMode.VISITOR);
    });

    /// <summary>Shows the opponent's base as it is used in this round of the tournament.</summary>
    public static void ScoutForTournament(TournamentRoundUser enemy)
        => SendRequest(GameEnvironment.GetGameLogicComponent()!.ExecuteTournamentService(new TournamentScoutCommand()), scouted =>
        {
            // Both are stored before the transition, because the constructor takes the name from
            // TargetPlayer and the badge from TournamentEnemy. Without an enemy, the badge falls
            // back to the target's rank.
            var session = GameEnvironment.GetGameLogicComponent()!;
            (session.TargetPlayer, session.TournamentEnemy) = (scouted.Player, enemy);
            BuildMainUIAction.TransitionAndCreate(null, null, GameMode.SCOUT, scouted.FreezeDate);
        });

    protected override void OnPerform(SceneObject? sender)
    {
        SoundManager.PlayTownBGM();
        View.Create();
    }

    private static void SendRequest<T>(IFunctionFuture<T>? response, Action<T> onSuccess)
    {
        var load = Loader.StartLoad(LoadingMode.FullScreen);
        GameEnvironment.GetGameLogicComponent()!.AddFutureBlockingObservers(response, () =>
        {
            // Disposes the loading screen after a failed request too, and even if onSuccess
            // throws.
            using (load)
            {
                if (response!.Exception == null)
                    onSuccess(response.Result);
            }
        });
    }

    private void ReturnHome(SceneObject sender)
    {
        // Chosen before the transition leaves scout mode. After a plain visit it is null, so no
        // tournament screen follows.
        Action? openTournament = GameLogicComponent.IsScoutMode ? static () => TournamentMainUIAction.CreateAndPerform() : null;
        BuildMainUIAction.TransitionAndCreate(sender, openTournament, GameMode.BUILD);
    }

    private void ShowMenu() => GameLogicComponent.WhenAnswered(GameLogicComponent.ExecutePlayerService(new GetOtherPlayerCommand(target.Id)), info =>
    {
        // Without a player in the answer, no menu opens.
        if (info.Player is { } player)
            new UserPopupMenuUIAction(UIUtils.ToPlainText(player.Name) + "の街", info, visiting: true).Perform(View.RootObject);
    });
}

public class VisitMainUIView : GUIFixedView
{
    public VisitMainUIView() => TemplatePathList.Add(GUITemplatePaths.VISIT_MAIN_GAUGES);
}
