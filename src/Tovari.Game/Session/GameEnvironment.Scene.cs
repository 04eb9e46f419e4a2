using Tovari.Engine;

namespace Tovari;

/// <summary>The lasting components of the scene. What a reload has destroyed is found anew.</summary>
public static partial class GameEnvironment
{
    public static bool IsCompletedDLCComponent => GetDLCComponent() is { IsFullyDone: true };

    public static GameLogicComponent? GetGameLogicComponent() => Find<GameLogicComponent>("GameLogic");

    public static DLCComponent? GetDLCComponent() => Find<DLCComponent>("GameLogic");

    /// <summary>The view of the session's field; null without one.</summary>
    public static FieldComponent? GetFieldComponent()
        => GetGameLogicComponent()?.FieldComponent is { } view && view.Exists() ? view : null;

    /// <summary>Who hears of touches on the field.</summary>
    public static TouchGameFieldManager? GetTouchGameFieldManager()
    {
        var known = World.Current.State<Known<TouchGameFieldManager>>();
        if (!known.Component.Exists())
            known.Component = GetFieldComponent()?.SceneObject.GetComponentInChildren<TouchGameFieldManager>();
        return known.Component;
    }

    public static Player? GetCurrentPlayer() => Player.Instance;

    /// <summary>Whose base is on the screen.</summary>
    public static Player? GetCurrentFieldOwner() => GetFieldComponent()?.Field.User;

    public static CameraSwipe? GetCameraSwipe() => Find<CameraSwipe>("SwipePinch");

    public static CameraPinch? GetCameraPinch() => Find<CameraPinch>("SwipePinch");

    public static bool IsPinchingOrSwiping() => GetCameraSwipe() is { IsReallySwiping: true } || GetCameraPinch() is { IsPinching: true };

    public static Camera? GetMainCamera() => Camera.Main;

    /// <summary>The main camera, even while a view that fills the screen has switched it off.</summary>
    public static Camera? GetFieldCamera()
        => GetMainCamera() ?? GetCameraSwipe()?.SceneObject.FindInChildren("MainCamera", includeInactive: true)?.GetComponent<Camera>();

    public static SceneObject? GetMainCameraObject() => Scene.FindWithTag("MainCamera");

    public static Transform? GetMainCameraTransform() => GetMainCameraObject()?.Transform;

    /// <summary>It stands beside the main camera.</summary>
    public static FloorCameraComponent? GetFloorCameraComponent()
    {
        var known = World.Current.State<Known<FloorCameraComponent>>();
        if (!known.Component.Exists())
            known.Component = GetMainCameraTransform()?.Parent?.SceneObject.GetComponentInChildren<FloorCameraComponent>();
        return known.Component;
    }

    public static VKUICameraComponent? GetVKUICameraComponent()
    {
        var known = World.Current.State<Known<VKUICameraComponent>>();
        if (known.Component.Exists())
            return known.Component;
        var found = Find<VKUICameraComponent>("DynamicUITarget");
        found?.Initialize();
        return found;
    }

    /// <summary>The object below which all views are made.</summary>
    public static SceneObject? GetUITarget() => GetVKUICameraComponent()?.ObjCache;

    public static Transform? GetUITargetTransform() => GetVKUICameraComponent()?.TransCache;

    /// <summary>The camera that draws the interface.</summary>
    public static Camera? GetNGUICamera() => GetVKUICameraComponent()?.Camera;

    public static SceneObject? GetCameraScrollUITarget() => GUICameraScrollSubview.VIEW_ROOT;

    /// <summary>Back to the title.</summary>
    public static void LoadCurrentScene()
    {
        Scene.Reload();
        var world = World.Current;
        world.Post(() => world.Module<AssetStore>().ReleaseUnused());
    }

    private static T? Find<T>(string tag) where T : Component
    {
        var known = World.Current.State<Known<T>>();
        if (!known.Component.Exists())
            known.Component = Scene.FindWithTag(tag)?.GetComponent<T>();
        return known.Component;
    }

    private class Known<T> where T : Component
    {
        public T? Component { get; set; }
    }
}
