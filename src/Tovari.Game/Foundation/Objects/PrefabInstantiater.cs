using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Puts an instance of another template below its object when it is created.</summary>
public class PrefabInstantiater : Component
{
    [TemplateField] private Template? prefabKind;
    [TemplateField] private Vector3 offsetPosition;

    /// <summary>Degrees.</summary>
    [TemplateField] private Vector3 offsetRotation;

    public SceneObject? Model { get; private set; }

    protected override void OnCreate()
    {
        if (Model != null || prefabKind == null)
            return;
        // Made in the open first: it keeps its own size, however large its new parent is.
        Model = Scene.Instantiate(prefabKind, Transform.Position, Transform.Rotation);
        Model.Transform.SetParent(Transform);
        Model.Transform.LocalPosition = offsetPosition;
        Model.Transform.LocalEulerAngles = offsetRotation;
    }
}
