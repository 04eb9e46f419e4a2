using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Scales down a screen in a narrow window, or a row that is wider than its parent widget, such as a large team with many spells.</summary>
public class RoomKeeperComponent : UpdatableMonoBehaviour
{
    /// <summary>Width of the window, in UI units, below which a whole screen is scaled down; 0 if this component scales a row.</summary>
    public float Width { get; set; }

    public override void FastUpdate()
    {
        if (Width > 0 && SceneObject.GetComponentInParent<InterfaceRoot>() is { } screen)
        {
            // Keeps the scaled screen at the lower edge of the window.
            var scale = Math.Min(screen.Size.X / Width, 1);
            (Transform.LocalScale, Transform.LocalPosition) = (new Vector3(scale), new Vector3(0, (scale - 1) * screen.Size.Y / 2, 0));
        }
        if (SceneObject.GetComponent<Grid>() is not { } row || SceneObject.GetComponentInParent<Widget>() is not { } room)
            return;
        var width = row.GetChildren().Count * row.CellWidth;
        Transform.LocalScale = new Vector3(width > room.Size.X ? room.Size.X / width : 1);
    }
}
