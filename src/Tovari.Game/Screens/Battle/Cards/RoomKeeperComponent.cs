using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Makes a row smaller that is wider than the area around it: a large team with many spells, in a narrow window.</summary>
public class RoomKeeperComponent : UpdatableMonoBehaviour
{
    /// <summary>Of a whole screen that must be seen in narrow windows too; 0 for a row.</summary>
    public float Width { get; set; }

    public override void FastUpdate()
    {
        if (Width > 0 && SceneObject.GetComponentInParent<InterfaceRoot>() is { } screen)
        {
            // Who stands on it still stands on the lower edge.
            var scale = Math.Min(screen.Size.X / Width, 1);
            (Transform.LocalScale, Transform.LocalPosition) = (new Vector3(scale), new Vector3(0, (scale - 1) * screen.Size.Y / 2, 0));
        }
        if (SceneObject.GetComponent<Grid>() is not { } row || SceneObject.GetComponentInParent<Widget>() is not { } room)
            return;
        var width = row.GetChildren().Count * row.CellWidth;
        Transform.LocalScale = new Vector3(width > room.Size.X ? room.Size.X / width : 1);
    }
}
