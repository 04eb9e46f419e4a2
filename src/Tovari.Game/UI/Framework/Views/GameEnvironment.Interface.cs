using Tovari.Engine;

namespace Tovari;

public static partial class GameEnvironment
{
    public static VKUICameraComponent? GetVKUICameraComponent()
    {
        var cache = World.Current.State<CachedComponent<VKUICameraComponent>>();
        if (cache.Component.Exists())
            return cache.Component;
        var found = Find<VKUICameraComponent>("DynamicUITarget");
        found?.Initialize();
        return found;
    }

    /// <summary>Returns the parent object of most views.</summary>
    public static SceneObject? GetUITarget() => GetVKUICameraComponent()?.ObjCache;

    public static Transform? GetUITargetTransform() => GetVKUICameraComponent()?.TransCache;

    /// <summary>Returns the camera that draws most views.</summary>
    public static Camera? GetNGUICamera() => GetVKUICameraComponent()?.Camera;

    /// <summary>Returns the parent object of all lists that have their own camera.</summary>
    public static SceneObject? GetCameraScrollUITarget() => GUICameraScrollSubview.VIEW_ROOT;
}
