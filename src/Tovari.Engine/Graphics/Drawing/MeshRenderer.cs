/*
 * Builds one quad per mesh triangle in Fill; assigning the mesh or texture calls Refresh, so the
 * base class fills the quads again before they are next drawn.
 */
namespace Tovari.Engine;

public sealed class MeshRenderer : Renderer
{
    private Mesh? mesh;

    public Mesh? Mesh
    {
        get => mesh;
        set
        {
            // Equal values aren't skipped, so assigning the same mesh again after writing to its
            // arrays rebuilds the geometry.
            mesh = value;
            Refresh();
        }
    }

    /// <summary>Null for the material's "_MainTex".</summary>
    public Texture? Texture
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    }

    protected override void Fill(Quads to)
    {
        // Set even when null, because clearing the quads keeps their previous texture.
        to.Texture = Texture;
        if (mesh == null)
            return;
        var color = Color.ToRgba32();
        var (positions, uvs, triangles) = (mesh.Positions, mesh.Uvs, mesh.Triangles);
        for (var i = 0; i + 2 < triangles.Length; i += 3)
        {
            var (a, b, c) = (triangles[i], triangles[i + 1], triangles[i + 2]);
            to.AddTriangle(new Vertex(positions[a], uvs[a], color), new Vertex(positions[b], uvs[b], color), new Vertex(positions[c], uvs[c], color));
        }
    }
}
