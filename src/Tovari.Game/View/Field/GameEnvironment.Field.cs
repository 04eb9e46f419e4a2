using Tovari.Engine;

namespace Tovari;

/// <summary>Sends units to the field for as long as a finger stays there.</summary>
public interface ISummoner
{
    bool IsActive { get; }
}

public static partial class GameEnvironment
{
    /// <summary>The view of the session's field; null without one.</summary>
    public static FieldComponent? GetFieldComponent() => TouchSystem.FieldComponent is { } view && view.Exists() ? view : null;

    /// <summary>Who hears of touches on the field.</summary>
    public static TouchGameFieldManager? GetTouchGameFieldManager()
    {
        var known = World.Current.State<Known<TouchGameFieldManager>>();
        if (!known.Component.Exists())
            known.Component = GetFieldComponent()?.SceneObject.GetComponentInChildren<TouchGameFieldManager>();
        return known.Component;
    }

    /// <summary>Whose base is on the screen.</summary>
    public static Player? GetCurrentFieldOwner() => GetFieldComponent()?.Field.User;

    public static CameraSwipe? GetCameraSwipe() => Find<CameraSwipe>("SwipePinch");

    public static CameraPinch? GetCameraPinch() => Find<CameraPinch>("SwipePinch");

    public static bool IsPinchingOrSwiping() => GetCameraSwipe() is { IsReallySwiping: true } || GetCameraPinch() is { IsPinching: true };

    /// <summary>A finger stays on the field and summons.</summary>
    public static bool IsSummoning() => GetFieldComponent()?.SceneObject.GetComponents<ISummoner>().Exists(static summoner => summoner.IsActive) == true;

    /// <summary>It stands beside the main camera.</summary>
    public static FloorCameraComponent? GetFloorCameraComponent()
    {
        var known = World.Current.State<Known<FloorCameraComponent>>();
        if (!known.Component.Exists())
            known.Component = GetMainCameraTransform()?.Parent?.SceneObject.GetComponentInChildren<FloorCameraComponent>();
        return known.Component;
    }
}
