using System.Collections;
using System.Numerics;

namespace Tovari;

/// <summary>Shows a field.</summary>
public partial class FieldComponent : CoStopperMonoBehaviour
{
    private const float CellSize = 2.5f;
    private const float HalfFieldSize = 100;

    private Player? player;

    public virtual Field Field => player!.Field;

    /// <summary>Whether the things on the field are still being made.</summary>
    public bool IsLoadingMapElements => false;

    /// <summary>The part of them that is there.</summary>
    public float Progress => 1;

    public void Initialize(Player player) => this.player = player;

    public IEnumerator CreateAllObjectsCoRoutine()
    {
        yield break;
    }

    public Vector3 GetWorldPositionFromFixedPointPosition(FixedPoint x, FixedPoint y)
    {
        var origin = Transform.Position;
        return new(x.ToFloat() * CellSize - HalfFieldSize + origin.X, 0, y.ToFloat() * CellSize - HalfFieldSize + origin.Z);
    }

    public void SetVisible(bool isVisible) => SceneObject.SetActive(isVisible);
}
