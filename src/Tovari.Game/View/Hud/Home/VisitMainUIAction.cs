/*
 * Takes the player to another player's base as a guest and shows the controls there. Visit asks
 * the server, stores the returned player as the session's TargetPlayer and starts the transition
 * to visitor mode. The action's constructor reads TargetPlayer, so that property must be set
 * before the action is created. OnPerform then starts the music and creates the view.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>The display over another player's base, through which the player walks as a guest.</summary>
public class VisitMainUIAction : GUISharedViewAction<VisitMainUIView>
{
    /// <summary>
    /// Read once in the constructor, so the labels and the menu keep referring to this player even
    /// if the session's TargetPlayer changes later.
    /// </summary>
    private readonly Player target;

    public VisitMainUIAction()
    {
        target = GameLogicComponent!.TargetPlayer!;
        SoundManager.SceneManagerComp?.ChangeScene(SoundScene.FIELD, false, false);
        Properties.Add(new GUIControllerInfo
        {
            Name = "ReturnButton", ClickEvent = static button => BuildMainUIAction.TransitionAndCreate(button.SceneObject, null, GameMode.BUILD),
        });
        Properties.Add(new GUIControllerInfo { Name = "MenuButton", ClickEvent = _ => ShowMenu(), Visible = !GameLogicComponent.IsScoutMode });
        Properties.Add(new GUIViewInfo { Name = "NameLabel", Text = target.Name, SupportEncoding = false });
        Properties.Add(new GUIViewInfo { Name = "RankIcon", SpriteName = UIUtils.GetSmallRankSpriteName(target.RankType), MakePixelPerfect = false });
        Properties.Add(new GUIViewInfo { Name = "RankNumSprite", SpriteName = UIUtils.GetRankSpriteNum(target.RankType), MakePixelPerfect = false });
    }

    /// <summary>Stays where the player is when the server doesn't let him in.</summary>
    public static void Visit(long userId)
    {
        var session = GameEnvironment.GetGameLogicComponent()!;
        var load = Loader.StartLoad(LoadingMode.FullScreen);
        var answer = session.ExecutePlayerService(new RequestVisitStartCommand(userId));
        session.AddFutureBlockingObservers(answer, () =>
        {
            // Disposes the load on both paths, also after the early return for an error.
            using (load)
            {
                if (answer!.Exception != null)
                    return;
                session.TargetPlayer = answer.Result;
                BuildMainUIAction.TransitionAndCreate(null, null, GameMode.VISITOR);
            }
        });
    }

    protected override void OnPerform(SceneObject? sender)
    {
        SoundManager.PlayTownBGM();
        View.Create();
    }

    /// <summary>
    /// Queries the server on each click; the menu opens only if the answer contains a player.
    /// </summary>
    private void ShowMenu() => GameLogicComponent!.WhenAnswered(GameLogicComponent.ExecutePlayerService(new GetOtherPlayerCommand(target.Id)), info =>
    {
        if (info.Player is { } player)
            new UserPopupMenuUIAction(UIUtils.ToPlainText(player.Name) + "の街", info, visiting: true).Perform(View.RootObject);
    });
}

public class VisitMainUIView : GUIFixedView
{
    public VisitMainUIView() => TemplatePathList.Add(GUITemplatePaths.PATH + "/Panels/Build/VisitorTopLeft");
}
