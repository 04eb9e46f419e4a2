using Tovari.Engine;

namespace Tovari;

/// <summary>Draws the ground before the main camera draws the objects on it. Updated by the session.</summary>
public class FloorCameraComponent : Component
{
    private Camera? mainCamera;
    private Camera? ownCamera;

    public void VariableLateUpdate()
    {
        if (!mainCamera.Exists() || !ownCamera.Exists())
            return;
        var (from, to) = (mainCamera.Transform, ownCamera.Transform);
        (to.Position, to.Rotation) = (from.Position, from.Rotation);
        (ownCamera.Size, ownCamera.Viewport, ownCamera.Light) = (mainCamera.Size, mainCamera.Viewport, mainCamera.Light);
        ownCamera.SceneObject.SetActive(mainCamera.SceneObject.ActiveSelf);
    }

    protected override void OnStart()
    {
        mainCamera = GameEnvironment.GetMainCamera();
        ownCamera = SceneObject.GetComponentInChildren<Camera>(includeInactive: true);
        if (mainCamera != null && ownCamera != null)
            ownCamera.Target = mainCamera.Target;
    }
}
