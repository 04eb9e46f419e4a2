/*
 * Looks up both cameras once at the start and then, in each late update, copies the main camera's
 * pose, view settings and active state to the child camera; the render target is copied only at
 * the start.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Gives the camera that draws the ground the same view as the main camera. Updated by the session.</summary>
public class FloorCameraComponent : Component
{
    private Camera? mainCamera;
    private Camera? floorCamera;

    public void VariableLateUpdate()
    {
        if (!mainCamera.Exists() || !floorCamera.Exists())
            return;
        var (from, to) = (mainCamera.Transform, floorCamera.Transform);
        (to.Position, to.Rotation) = (from.Position, from.Rotation);
        (floorCamera.Size, floorCamera.Viewport, floorCamera.Light) = (mainCamera.Size, mainCamera.Viewport, mainCamera.Light);
        floorCamera.SceneObject.SetActive(mainCamera.SceneObject.ActiveSelf);
    }

    protected override void OnStart()
    {
        mainCamera = GameEnvironment.GetMainCamera();
        // Inactive children count, too, because the camera's object is switched off whenever the
        // main camera's is.
        floorCamera = SceneObject.GetComponentInChildren<Camera>(includeInactive: true);
        if (mainCamera != null && floorCamera != null)
            floorCamera.Target = mainCamera.Target;
    }
}
