using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Creates an instance of another template as a child of this component's object.</summary>
public class PrefabInstantiater : Component
{
    [TemplateField] private Template? prefabKind;
    [TemplateField] private Vector3 offsetPosition;

    /// <summary>Rotation relative to this object, in degrees.</summary>
    [TemplateField] private Vector3 offsetRotation;

    public SceneObject? Model { get; private set; }

    protected override void OnCreate()
    {
        if (Model != null || prefabKind == null)
            return;
        // Created without a parent first, so that the scale of the parent doesn't change the size of the model.
        Model = Scene.Instantiate(prefabKind, Transform.Position, Transform.Rotation);
        Model.Transform.SetParent(Transform);
        Model.Transform.LocalPosition = offsetPosition;
        Model.Transform.LocalEulerAngles = offsetRotation;
    }
}
