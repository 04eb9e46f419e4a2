using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Keeps its object as large as the screen in pixels.</summary>
public class SizeModifier : Component
{
    /// <summary>False switches the object off at its start.</summary>
    [TemplateField] private bool isFitScreenSize;

    protected override void OnStart() => SceneObject.SetActive(isFitScreenSize);

    protected override void OnUpdate() => Transform.LocalScale = new Vector3(Screen.Width, Screen.Height, EngineUtils.V3_ONE.Z);
}
