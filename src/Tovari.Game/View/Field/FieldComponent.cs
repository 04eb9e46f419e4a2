using System.Numerics;

namespace Tovari;

/// <summary>Shows a field.</summary>
public partial class FieldComponent : CoStopperMonoBehaviour
{
    private const float CellSize = 2.5f;
    private const float HalfFieldSize = 100;

    public virtual Field Field => throw new NotImplementedException();

    public Vector3 GetWorldPositionFromFixedPointPosition(FixedPoint x, FixedPoint y)
    {
        var origin = Transform.Position;
        return new(x.ToFloat() * CellSize - HalfFieldSize + origin.X, 0, y.ToFloat() * CellSize - HalfFieldSize + origin.Z);
    }
}
