using Tovari.Engine;

namespace Tovari;

/// <summary>Moves the main camera over the field.</summary>
public partial class CameraSwipe : Component
{
    public void SwipeTo(VectorFixedPoint2 pos, Action? callback, float rate) => throw new NotImplementedException();
}
