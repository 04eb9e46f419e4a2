using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>Plays a scene on the whole screen. The field is inactive in the meantime.</summary>
public class StoryUtageUIAction : GUISharedViewAction<StoryUtageUIView>
{
    private const string TemplatePath = "LocalData/UI/Prefabs/Story/StoryUI_Utage";

    private readonly string scenarioLabel;
    private Action<bool>? callback;

    /// <summary>The loading screen before the scene, then the one after it.</summary>
    private Loader.LoadInstance? loadInstance;

    /// <param name="callback">Called when the scene has ended, with true if the player has skipped it.</param>
    public StoryUtageUIAction(string scenarioLabel, string logName, Action<bool> callback)
    {
        (this.scenarioLabel, this.callback) = (scenarioLabel, callback);
        View.AddLogName = logName;
        View.TemplatePathList.Add(TemplatePath);
        SoundManager.SceneManagerComp?.ChangeScene(SoundScene.SCENARIO, false, false);
    }

    /// <summary>Whether the scene has no skip button.</summary>
    public bool DisableSkipButton { get; set; }

    public override void Close()
    {
        loadInstance?.Dispose();
        base.Close();
    }

    protected override void OnPerform(SceneObject? sender)
    {
        ShowLoadingScreen();
        GameLogicComponent.StartCoroutine(PlaySceneAndHandleErrors());
    }

    private void ShowLoadingScreen()
    {
        loadInstance?.Dispose();
        loadInstance = Loader.StartLoad(LoadingMode.FullScreen);
    }

    private IEnumerator PlaySceneAndHandleErrors()
    {
        var sceneRoutine = PlaySceneRoutine();
        try
        {
            while (TryStep(sceneRoutine))
                yield return sceneRoutine.Current;
        }
        finally
        {
            ((IDisposable)sceneRoutine).Dispose();
            loadInstance?.Dispose();
        }
        // Calls the callback if an error has prevented this so far. The scene then counts as skipped.
        End(isSkipped: true);
        Close();
    }

    private static bool TryStep(IEnumerator sceneRoutine)
    {
        try
        {
            return sceneRoutine.MoveNext();
        }
        catch (Exception error)
        {
            DebugLog.LogException(error, "scene");
            return false;
        }
    }

    private IEnumerator PlaySceneRoutine()
    {
        while (!Loader.IsReady)
            yield return null;
        View.Create();
        var player = View.ScenarioPlayer;
        if (DisableSkipButton)
            View.RemoveSkipButtons();
        if (player.SoundSystem is not CustomUtageSoundSystem)
            player.SoundSystem = new CustomUtageSoundSystem(player);
        var field = GameEnvironment.GetFieldComponent();
        while (field.Exists() && field.SceneObject.ActiveSelf && field.IsLoadingMapElements)
            yield return null;

        var isSkipped = false;
        using (new BackgroundMode())
        {
            yield return null;
            loadInstance!.Dispose();
            player.SkipTapped += () => isSkipped = true;
            if (player.Exists())
                player.Jump(scenarioLabel);
            while (player.Exists() && !player.IsEnded)
                yield return null;
            if (!player.Exists())
            {
                // Other code has closed the view, for example to play another scene. That code decides what follows, so there is no callback.
                callback = null;
                yield break;
            }
            ShowLoadingScreen();
            while (!Loader.IsReady)
                yield return null;
            player.Clear();
            World.Current.Module<AssetStore>().ReleaseUnused();
        }
        while (field.Exists() && !field.SceneObject.ActiveSelf)
            yield return null;
        End(isSkipped);
        // If the callback has opened another field, waits until it is active.
        while ((field = GameEnvironment.GetFieldComponent()).Exists() && !field.SceneObject.ActiveSelf)
            yield return null;
    }

    private void End(bool isSkipped)
    {
        var endCallback = callback;
        callback = null;
        endCallback?.Invoke(isSkipped);
    }
}
