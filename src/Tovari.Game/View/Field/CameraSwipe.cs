/*
 * Declares the swipe calls of a partial component: updates for the normal and late step, and a
 * move that takes a fixed-point position, an optional callback and a rate.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Moves the camera over the field. The session drives it.</summary>
public partial class CameraSwipe : Component
{
    public bool IsReallySwiping => throw new NotImplementedException();

    public void VariableUpdate() => throw new NotImplementedException();

    public void VariableLateUpdate() => throw new NotImplementedException();

    public void SwipeTo(VectorFixedPoint2 pos, Action? callback, float rate) => throw new NotImplementedException();

    public void SetDefaultPosition() => throw new NotImplementedException();
}
