using Tovari.Engine;

namespace Tovari;

/// <summary>The root object of the interface, with its camera.</summary>
public class VKUICameraComponent : Component
{
    public SceneObject? ObjCache { get; private set; }

    public Transform? TransCache { get; private set; }

    public Camera? Camera { get; private set; }

    /// <summary>Enables touches on the objects that the camera draws.</summary>
    public TouchCamera? UIEventCamera { get; private set; }

    public void Initialize()
    {
        (ObjCache, TransCache) = (SceneObject, Transform);
        Camera = SceneObject.GetComponentInChildren<Camera>();
        UIEventCamera = SceneObject.GetComponentInChildren<TouchCamera>();
    }
}

/// <summary>Receives the touches on a label. No template uses it at the moment.</summary>
public class VKUILabelComponent : VKUIElementComponentNGUI;

/// <summary>A reference to an element elsewhere in the template. No template uses it at the moment.</summary>
public class VKUIProxyComponent : UniqueMonoBehaviour
{
    public VKUIElementComponentNGUI? element;
}

/// <summary>Lets touches pass through its object.</summary>
public class UIIgnoreHit : IgnoreHit;

/// <summary>Marks the parent object of all lists that have their own camera.</summary>
public class ViewUIRootComponent : Component;

/// <summary>Marks a button that belongs to the support tools. No template uses it at the moment.</summary>
public class SupportToolsButtonComponent : Component;

/// <summary>Throws an exception if a scene has more than one object with a tag that must be unique. Not used at the moment.</summary>
public class VKUISceneCheckerComponent : UniqueMonoBehaviour
{
    private static readonly string[] UniqueTags = ["GameLogic", "DynamicUITarget", "UICamera"];

    protected override void StartInternal()
    {
        foreach (var tag in UniqueTags)
        {
            if (World.RootTransforms.Sum(root => Count(root, tag)) > 1)
                throw new InvalidOperationException(tag + " タグが設定されたオブジェクトが複数存在する。");
        }
    }

    private static int Count(Transform branch, string tag)
        => (branch.SceneObject.Tag == tag ? 1 : 0) + branch.Children.Sum(child => Count(child, tag));
}
