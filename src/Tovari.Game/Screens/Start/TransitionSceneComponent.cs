using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>Starts the game: initializes the services over several frames, opens the title and destroys itself.</summary>
public class TransitionSceneComponent : Component
{
    /// <summary>Time between the creation of the session and that of the next objects, in seconds.</summary>
    private const float DelayAfterSessionCreation = 0.1f;

    protected override void OnCreate()
    {
        LogService.Logger ??= EngineDebugLogger.CreateLogger();
        Loader.Reset();
    }

    protected override void OnStart() => StartCoroutine(PrestartGame());

    private IEnumerator PrestartGame()
    {
        ClientLogManager.Initialize();
        AttributionUtils.Initialize();
        UIUtils.LoadUIStrings();
        VKUIActionCallerComponent.InitializeControllers();
        GameLogicComponent.IsSceneBuilt = false;
        yield return null;
        Resources2.InstantiateWithOriginalName(GUITemplatePaths.MAIN_SCENE_UI, local: true);
        GUIViewNGUI.UITargetObject = GameEnvironment.GetUITarget();
        yield return null;
        SoundManager.Create();
        yield return null;
        var title = new TitleScreenUIAction(StartGame());
        yield return null;
        title.Perform();
        Scene.Destroy(SceneObject);
    }

    /// <summary>Creates the objects that a session needs. Static, because it runs after this component has been destroyed.</summary>
    private static IEnumerator StartGame()
    {
        foreach (var path in GUITemplatePaths.START_TEMPLATES)
        {
            Resources2.InstantiateWithOriginalName(path, local: true);
            yield return path == GUITemplatePaths.START_TEMPLATES[0] ? new WaitSeconds(DelayAfterSessionCreation) : null;
        }
        GameLogicComponent.IsSceneBuilt = true;
        EngineLogHandler.RegisterLogCallback();
    }
}
