using Tovari.Engine;

namespace Tovari;

/// <summary>Summons units while a finger stays on the field.</summary>
public interface ISummoner
{
    bool IsActive { get; }
}

public static partial class GameEnvironment
{
    /// <summary>Returns the view of the current field; null if there is none.</summary>
    public static FieldComponent? GetFieldComponent() => TouchSystem.FieldComponent is { } view && view.Exists() ? view : null;

    /// <summary>Returns the component that forwards touches on the field.</summary>
    public static TouchGameFieldManager? GetTouchGameFieldManager()
    {
        var cache = World.Current.State<CachedComponent<TouchGameFieldManager>>();
        if (!cache.Component.Exists())
            cache.Component = GetFieldComponent()?.SceneObject.GetComponentInChildren<TouchGameFieldManager>();
        return cache.Component;
    }

    /// <summary>Returns the owner of the base on the screen.</summary>
    public static Player? GetCurrentFieldOwner() => GetFieldComponent()?.Field.User;

    public static CameraSwipe? GetCameraSwipe() => Find<CameraSwipe>("SwipePinch");

    public static CameraPinch? GetCameraPinch() => Find<CameraPinch>("SwipePinch");

    public static bool IsPinchingOrSwiping() => GetCameraSwipe() is { IsReallySwiping: true } || GetCameraPinch() is { IsPinching: true };

    /// <summary>Returns whether a finger on the field is summoning units.</summary>
    public static bool IsSummoning() => GetFieldComponent()?.SceneObject.GetComponents<ISummoner>().Exists(static summoner => summoner.IsActive) == true;

    /// <summary>Returns the camera for the ground, which is a sibling of the main camera.</summary>
    public static FloorCameraComponent? GetFloorCameraComponent()
    {
        var cache = World.Current.State<CachedComponent<FloorCameraComponent>>();
        if (!cache.Component.Exists())
            cache.Component = GetMainCameraTransform()?.Parent?.SceneObject.GetComponentInChildren<FloorCameraComponent>();
        return cache.Component;
    }
}
