using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Draws triangles directly over the picture of a camera, in a handler of <see cref="Camera.Drawn"/>. Suits shapes that are too numerous to be
/// separate objects.
/// </summary>
public static class Immediate
{
    // One per thread, because worlds on different threads can draw at the same time.
    [ThreadStatic]
    private static Vertex[]? corners;

    [ThreadStatic]
    private static DrawBatch batch;

    [ThreadStatic]
    private static int count;

    [ThreadStatic]
    private static Vector2 uv;

    [ThreadStatic]
    private static uint rgba;

    /// <summary>Starts a list of triangles in white.</summary>
    public static void Begin(Material material, Texture? texture = null)
    {
        corners ??= new Vertex[1024];
        (count, uv, rgba) = (0, default, uint.MaxValue);
        batch = new DrawBatch(material, texture, null, 0, 0);
    }

    /// <summary>Sets the colour of the following corners.</summary>
    public static void SetColor(Color value) => rgba = value.ToRgba32();

    /// <summary>Adds a corner. Three corners make a triangle.</summary>
    public static void AddCorner(Vector3 world)
    {
        if (count + 2 > corners!.Length)
            Array.Resize(ref corners, corners.Length * 2);
        corners[count++] = new Vertex(world, uv, rgba);
        if (count % 4 != 3)
            return;
        // The device draws quads, so the last corner of each triangle is repeated.
        corners[count] = corners[count - 1];
        count++;
    }

    /// <summary>Adds the triangles of a mesh at a position in world space.</summary>
    public static void AddMesh(Mesh mesh, Vector3 position)
    {
        // One quad for each triangle, with the last corner repeated.
        var quads = mesh.Triangles.Length / 3;
        while (count + quads * 4 > corners!.Length)
            Array.Resize(ref corners, corners.Length * 2);
        var target = corners.AsSpan(count, quads * 4);
        var color = rgba;
        count += target.Length;
        for (var i = 0; i < quads; i++)
        {
            for (var j = 0; j < 3; j++)
            {
                var corner = mesh.Triangles[i * 3 + j];
                target[i * 4 + j] = new Vertex(position + mesh.Positions[corner], mesh.Uvs[corner], color);
            }
            target[i * 4 + 3] = target[i * 4 + 2];
        }
    }

    public static void End()
    {
        var drawing = World.Current.Module<Drawing>();
        if (drawing.Current == null)
            throw new InvalidOperationException("Immediate can only draw in a handler of Camera.Drawn");
        batch = batch with { QuadCount = count / 4 };
        if (batch.QuadCount > 0)
            drawing.Device.Draw(corners.AsSpan(0, batch.QuadCount * 4), new ReadOnlySpan<DrawBatch>(ref batch));
    }

    /// <summary>Draws a text with its pivot at a pixel, counted from the bottom left of the screen.</summary>
    public static void DrawText(Camera camera, TextLayout text, Vector2 pixel)
    {
        foreach (var letters in text.Batches)
        {
            Begin(Material.Plain, letters.Texture);
            for (var quad = 0; quad < letters.Vertices.Length; quad += 4)
            {
                foreach (var corner in (ReadOnlySpan<int>)[0, 1, 2, 0, 2, 3])
                {
                    var letter = letters.Vertices[quad + corner];
                    (uv, rgba) = (letter.Uv, letter.Rgba);
                    AddCorner(camera.ScreenToWorld(new Vector3(pixel.X + letter.Position.X, pixel.Y + letter.Position.Y, 0)));
                }
            }
            End();
        }
    }
}
