namespace Tovari.Engine;

/// <summary>
/// What puts triangles into the pictures of the cameras: renderers, and panels for their widgets. Join with
/// <see cref="Drawing.Add(IDrawable)"/>, leave with <see cref="Drawing.Remove(IDrawable)"/>.
/// </summary>
public interface IDrawable
{
    /// <summary>Rises with creation; decides where nothing else in the order does.</summary>
    long InstanceId { get; }

    /// <summary>Called once for every camera and frame. Adds kept geometry, so that a resting frame costs little.</summary>
    void Draw(DrawList list);
}
