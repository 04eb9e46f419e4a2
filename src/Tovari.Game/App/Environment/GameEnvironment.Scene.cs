using Tovari.Engine;

namespace Tovari;

/// <summary>The lasting components of the scene. What a reload has destroyed is found anew.</summary>
public static partial class GameEnvironment
{
    /// <summary>Set when the program is about to end: views skip their last hooks then.</summary>
    public static bool IsApplicationQuit { get; set; }

    public static GameLogicComponent? GetGameLogicComponent() => GameLogicComponent.Instance.Exists() ? GameLogicComponent.Instance : null;

    public static Player? GetCurrentPlayer() => Player.Instance;

    public static Camera? GetMainCamera() => Camera.Main;

    public static SceneObject? GetMainCameraObject() => Scene.FindWithTag("MainCamera");

    /// <summary>The view of the session's field; null without one.</summary>
    public static FieldComponent? GetFieldComponent() => null;

    public static VKUICameraComponent? GetVKUICameraComponent()
    {
        var state = World.Current.State<SceneState>();
        if (state.Interface.Exists())
            return state.Interface;
        state.Interface = Scene.FindWithTag("DynamicUITarget")?.GetComponent<VKUICameraComponent>();
        state.Interface?.Initialize();
        return state.Interface;
    }

    /// <summary>The object below which all views are made.</summary>
    public static SceneObject? GetUITarget() => GetVKUICameraComponent()?.ObjCache;

    /// <summary>The camera that draws the interface.</summary>
    public static Camera? GetNGUICamera() => GetVKUICameraComponent()?.Camera;

    public static SceneObject? GetCameraScrollUITarget() => GUICameraScrollSubview.VIEW_ROOT;

    /// <summary>Back to the title.</summary>
    public static void LoadCurrentScene() => Scene.Reload();

    private class SceneState
    {
        public VKUICameraComponent? Interface { get; set; }
    }
}
