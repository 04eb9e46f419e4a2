using Tovari.Engine;

namespace Tovari;

/// <summary>The part of a screen that takes touches.</summary>
public partial class VKUIElementComponentNGUI : UpdatableMonoBehaviour
{
    /// <summary>What the element shows, hides and is known by; its own object unless the template says otherwise.</summary>
    public SceneObject? rootObject;

    public override void FastUpdate() => throw new NotImplementedException();

    protected override void OnCreate()
    {
        if (!rootObject.Exists())
            rootObject = SceneObject;
    }
}
