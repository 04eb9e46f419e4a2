using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>The first object of the scene. It wakes the services one by one, shows the title and goes.</summary>
public class TransitionSceneComponent : Component
{
    private const float SessionHeadStart = 0.1f;

    /// <summary>What shows next, in its order. It is read while the player looks at the title, so that the town opens at once.</summary>
    private static readonly string[] PicturesBehindTitle =
    [
        "LocalData/UI/Textures/Summary/build",
        "LocalData/UI/Textures/Summary/crest_build",
        "UI/UIResource/UIImages/window_background",
        "FieldElements/Textures/",
        "Effects/Textures/Particles",
        "UI/UIResource/Images/Atlases/Base",
        "UI/UIResource/Images/Atlases/Craft",
        "UI/Textures/GeneralImages/Thumbnail/",
    ];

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
        foreach (var path in PicturesBehindTitle)
            World.Current.Module<AssetStore>().Prepare(path);
        Scene.Destroy(SceneObject);
    }

    /// <summary>Makes what a session needs. It may go on when this component has gone.</summary>
    private static IEnumerator StartGame()
    {
        foreach (var path in GUITemplatePaths.START_TEMPLATES)
        {
            Resources2.InstantiateWithOriginalName(path, local: true);
            yield return path == GUITemplatePaths.START_TEMPLATES[0] ? new WaitSeconds(SessionHeadStart) : null;
        }
        GameLogicComponent.IsSceneBuilt = true;
        EngineLogHandler.RegisterLogCallback();
    }
}
