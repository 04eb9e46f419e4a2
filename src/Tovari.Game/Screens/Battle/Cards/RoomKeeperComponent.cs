using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Makes a row smaller that is wider than the area around it: a large team with many spells, in a narrow window.</summary>
public class RoomKeeperComponent : UpdatableMonoBehaviour
{
    public override void FastUpdate()
    {
        if (SceneObject.GetComponent<Grid>() is not { } row || SceneObject.GetComponentInParent<Widget>() is not { } room)
            return;
        var width = row.GetChildren().Count * row.CellWidth;
        Transform.LocalScale = new Vector3(width > room.Size.X ? room.Size.X / width : 1);
    }
}
