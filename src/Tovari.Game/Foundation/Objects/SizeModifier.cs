using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Scales its object to the size of the screen in pixels.</summary>
public class SizeModifier : Component
{
    /// <summary>If false, the object is deactivated when it starts.</summary>
    [TemplateField] private bool isFitScreenSize;

    protected override void OnStart() => SceneObject.SetActive(isFitScreenSize);

    protected override void OnUpdate() => Transform.LocalScale = new Vector3(Screen.Width, Screen.Height, EngineUtils.V3_ONE.Z);
}
