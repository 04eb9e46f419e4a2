using Tovari.Engine;

namespace Tovari;

/// <summary>Provides access to the player, the cameras and other objects that many classes need.</summary>
public static partial class GameEnvironment
{
    public static bool IsCompletedDLCComponent => GetDLCComponent() is { IsFullyDone: true };

    public static DLCComponent? GetDLCComponent() => Find<DLCComponent>("GameLogic");

    public static Player? GetCurrentPlayer() => Player.Instance;

    public static Camera? GetMainCamera() => Camera.Main;

    /// <summary>Returns the main camera, even if a full-screen view has deactivated it.</summary>
    public static Camera? GetFieldCamera()
        => GetMainCamera() ?? Scene.FindWithTag("SwipePinch")?.FindInChildren("MainCamera", includeInactive: true)?.GetComponent<Camera>();

    /// <summary>Returns the object of the main camera, even if a full-screen view has deactivated it.</summary>
    public static SceneObject? GetMainCameraObject() => GetFieldCamera()?.SceneObject;

    /// <summary>Returns the transform of the main camera, even if a full-screen view has deactivated it.</summary>
    public static Transform? GetMainCameraTransform() => GetMainCameraObject()?.Transform;

    /// <summary>Reloads the scene, so that the player returns to the title screen.</summary>
    public static void LoadCurrentScene()
    {
        Scene.Reload();
        var world = World.Current;
        world.Post(() => world.Module<AssetStore>().ReleaseUnused());
    }

    private static T? Find<T>(string tag) where T : Component
    {
        var cache = World.Current.State<CachedComponent<T>>();
        if (!cache.Component.Exists())
            cache.Component = Scene.FindWithTag(tag)?.GetComponent<T>();
        return cache.Component;
    }

    private class CachedComponent<T> where T : Component
    {
        public T? Component { get; set; }
    }
}
