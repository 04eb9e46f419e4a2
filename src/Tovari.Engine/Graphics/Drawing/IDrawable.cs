namespace Tovari.Engine;

/// <summary>
/// A component that cameras draw: a renderer or a widget. Register it with <see cref="Drawing.Add(IDrawable)"/>, unregister it with
/// <see cref="Drawing.Remove(IDrawable)"/>.
/// </summary>
public interface IDrawable
{
    /// <summary>Higher for drawables that were created later. Determines the order of drawables with equal keys.</summary>
    long InstanceId { get; }

    /// <summary>
    /// Adds the geometry to the list of a camera. Can be called for every camera in every frame, so the geometry should be kept until it changes.
    /// </summary>
    void Draw(DrawList list);
}
