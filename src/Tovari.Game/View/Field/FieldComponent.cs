using System.Collections;
using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a field.</summary>
public partial class FieldComponent : CoStopperMonoBehaviour
{
    private const float CellSize = 2.5f;
    private const float FirstCell = -100;

    private static readonly Vector3 FacingTheCamera = new(43.57f, 45, 0);

    private Player? player;

    public virtual Field Field => player!.Field;

    /// <summary>Whether the things on the field are still being made.</summary>
    public bool IsLoadingMapElements { get; private set; }

    /// <summary>The part of them that is there.</summary>
    public float Progress => IsLoadingMapElements ? 0.9999f : 1;

    public void Initialize(Player player) => this.player = player;

    public IEnumerator CreateAllObjectsCoRoutine()
    {
        IsLoadingMapElements = true;
        yield return null;
        Field.MapElements.ForEach(Show);
        IsLoadingMapElements = false;
    }

    public Vector3 GetWorldPositionFromFixedPointPosition(FixedPoint x, FixedPoint y)
    {
        var origin = Transform.Position;
        return new(FirstCell + CellSize * x.ToFloat() + origin.X, 0, FirstCell + CellSize * y.ToFloat() + origin.Z);
    }

    public void SetVisible(bool isVisible) => SceneObject.SetActive(isVisible);

    private static string GetPicture(MapElement element) => element.MapType switch
    {
        MapType.Castle => "castle",
        MapType.Wall => "wall",
        MapType.ResourceStorage => "storehouse_gold",
        MapType.ResourceProduction => "storehouse_wheat",
        MapType.Cannon or MapType.Mortar => "cannon_tower",
        MapType.Obstacle => element.Width > 4 ? "tree_cherry" : "tree_pine",
        _ => "house",
    };

    private void Show(MapElement element)
    {
        var cell = Field.Map.GetXY(element.MapPosition);
        var it = new SceneObject(element.MapType.ToString(), Transform).AddComponent<SpriteRenderer>();
        it.Sprite = Resources2.Load<Sprite>("FieldElements/Textures/Field:" + GetPicture(element), allowNull: false);
        it.Transform.Position = new Vector3(
            FirstCell + CellSize * (cell.t1 + element.Width / 2f), 0, FirstCell + CellSize * (cell.t2 + element.Height / 2f));
        it.Transform.LocalEulerAngles = FacingTheCamera;
    }
}
