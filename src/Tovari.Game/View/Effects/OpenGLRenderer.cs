using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Base class for drawing many small pictures right after a camera has drawn, without a scene object for each of them.</summary>
public abstract class OpenGLRenderer
{
    /// <summary>The rotation of sprites that lie on the ground.</summary>
    protected static readonly Quaternion FLOOR_ROTATION = Rotations.FromEuler(new Vector3(90, 0, 0));

    protected Mesh[] renderData = [];
    protected Material mat = Material.Plain;
    protected Texture? tex;

    public virtual int GetRenderOrder() => 0;

    public void MainRender()
    {
        if (IsEmpty)
            return;
        Immediate.Begin(mat, tex);
        DoRender();
        Immediate.End();
    }

    protected abstract bool IsEmpty { get; }

    protected abstract void DoRender();

    protected static Mesh CreateMesh(Sprite sprite, Quaternion rotation, float scale)
    {
        var mesh = sprite.CreateMesh();
        return mesh with { Positions = Array.ConvertAll(mesh.Positions, corner => Vector3.Transform(corner * scale, rotation)) };
    }

    protected void RenderSprite(int n, Vector3 worldPos) => Immediate.AddMesh(renderData[n], worldPos);
}

/// <summary>Calls each renderer after the camera to which it belongs has drawn.</summary>
public class GLRenderManager : Component
{
    private readonly List<OpenGLRenderer> preCameraList = [];
    private readonly List<OpenGLRenderer> postCameraList = [];

    /// <param name="pre">True to draw after the camera for the ground, so below all other objects; false to draw after the main camera.</param>
    public void Add(OpenGLRenderer renderer, bool pre)
    {
        var list = pre ? preCameraList : postCameraList;
        list.Add(renderer);
        list.Sort(static (a, b) => a.GetRenderOrder().CompareTo(b.GetRenderOrder()));
    }

    protected override void OnCreate() => Camera.Drawn += Render;

    protected override void OnDestroy() => Camera.Drawn -= Render;

    /// <summary>Called when any camera has drawn. While the field is hidden, only the renderers of the main camera are called.</summary>
    private void Render(Camera camera)
    {
        var isMain = camera.SceneObject.Tag == "MainCamera";
        if (BackgroundMode.IsEnabled && !isMain || !isMain && camera.SceneObject.Name != "FloorCamera")
            return;
        foreach (var renderer in isMain ? postCameraList : preCameraList)
            renderer.MainRender();
    }
}
