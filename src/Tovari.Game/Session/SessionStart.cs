using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the introduction, loads the player, and opens the home screen or the tutorial.</summary>
internal sealed class SessionStart(GameLogicComponent session)
{
    /// <summary>Time for which the introduction shows the full progress bar in a game without a server.</summary>
    private static readonly WaitSeconds FullProgressTime = new(0.5f);

    private readonly ServerPlayerLoader playerLoader = new(session);

    public void StartNormalGame()
    {
        if (!session.IsLoadedOnce)
        {
            session.IsLoadedOnce = true;
            if (session.UseNetwork())
            {
                playerLoader.Begin(Start);
                return;
            }
            session.SetPlayerInstance(session.LoadUser());
            session.UpdateUnreadEventStoryCount();
            if (session.HasLostRecord)
            {
                // The player has lost his town: he has to confirm this message before the game continues.
                DialogManager.Instance.ShowSubmitDialog(
                    "情報", "前の記録を読み込めませんでした。新しく始めます。\n読み込めなかった記録は、消さずに残してあります。", "OK", _ => Start(Player.Instance!));
                return;
            }
        }
        Start(Player.Instance!);

        void Start(Player player)
        {
            if (player.TutorialData.IsNotOver)
                StartTutorial(player);
            else
                Begin(player, null);
        }
    }

    /// <summary>
    /// Opens a map of the tutorial: as the target of an attack if <paramref name="battle"/> is true, otherwise as the player's own base.
    /// </summary>
    public void StartTutorialMap(int tutorialMapId, bool battle, Action? callback)
    {
        if (!battle)
        {
            Begin(session.LoadTutorialUser(tutorialMapId), callback);
            return;
        }
        (session.TargetUser, session.BattleMode) = (tutorialMapId, BattleMode.Single);
        session.TransitionToMode(GameMode.TUTORIAL_PREBATTLE, false, null, callback, null, null);
    }

    public void StartWithCurrentPlayer(Action? callback) => Begin(Player.Instance!, callback);

    private void Begin(Player player, Action? callback) => session.StartTransitionPart(StartGame(player, callback));

    private void StartTutorial(Player player)
    {
        session.SetPlayerInstance(player);
        GameLogicComponent.Screens.BeginTutorial();
        session.IsStartInterrupted = true;
    }

    private IEnumerator StartGame(Player player, Action? callback)
    {
        while (!GameLogicComponent.IsSceneBuilt)
            yield return null;
        session.SetPlayerInstance(player);
        session.CreateCaches();
        player.QuestData.OnPreCompletion -= session.OnPreCompleted;
        player.QuestData.OnPreCompletion += session.OnPreCompleted;
        if (session.UseNetwork())
            new ServerNotificationHandler(session).RegisterPlayerHandlers();
        StrollingUnits.PreloadPictures(player);
        new ReinforcementNotificationHandler(session).RegisterHandlers();
        session.FinishBuildMainUIOnlyOnceObservers += () =>
        {
            session.IsFinishedBuildMainUI = true;
            session.StartCoroutine(PreloadStagePictures(player));
        };
        GameLogicComponent.Screens.GoHome(session.SceneObject, callback);
        session.SceneObject.GetOrAddComponent<PlayTimeCounter>();
        session.SceneObject.GetOrAddComponent<IdleCleanup>();
        RemoteNotificationUtilities.StartPushMessaging();
    }

    /// <summary>Starts to load the large pictures of the stage selection in the background, so that its first opening takes half as long.</summary>
    private static IEnumerator PreloadStagePictures(Player player)
    {
        // Sending large pictures to the graphics device delays some frames, so this waits until the loading screen has faded out.
        yield return new WaitSeconds(1);
        if (player.StageResults.GetShowAreaList(SinglePlayerData.Instance, true) is not [.., var chapter])
            yield break;
        foreach (var path in new[] { $"UI/UIResource/UIImages/story_map_{chapter.AreaId}.", "UI/UIResource/Images/Atlases/Stages.", "UI/UIResource/Images/Atlases/Unit_faces." })
            World.Current.Module<AssetStore>().PreloadPictures(path);
    }

    /// <summary>Shows an introduction to the game, and then the loading screen until the home base or the tutorial can be shown.</summary>
    public IEnumerator ShowIntroduction()
    {
        var closeIntroduction = GameLogicComponent.Screens.ShowIntroduction();
        while (!session.IsContentReady)
            yield return null;
        if (!session.UseNetwork())
            yield return FullProgressTime;
        var load = Loader.StartLoad(LoadingMode.FullScreen);
        while (!Loader.IsReady)
            yield return null;
        closeIntroduction();
        // A new coroutine runs after the older ones in each frame, so the loading screen usually closes in the frame in which the base is complete.
        session.StartCoroutine(SessionRoutines.WaitUntil(() => session.IsInitialized || session.IsStartInterrupted, load.Dispose));
    }
}
