using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Shows a piece of wall. Its picture includes the connections to the pieces behind it: "name_0" has none, "name_1" is connected to the next
/// piece in y, "name_2" to the next one in x, and "name_3" to both.
/// </summary>
public class WallSpriteComponent : BaseBuildingSpriteComponent
{
    private const int Size = 2;

    /// <summary>The earth around the base of the wall.</summary>
    [TemplateField] private Sprite? floorSprite;

    private int prevPos;

    private static HashSet<WallSpriteComponent> AllWalls => World.Current.State<Walls>();

    public override void SetRubbleSprite()
    {
        base.SetRubbleSprite();
        AllWalls.Remove(this);
        FixAroundPosition(MapElementComponent!.TemporaryOrRealPos);
    }

    protected override void InitializeMaterials(MapElement mapElement)
    {
        floorSpriteRenderer!.Sprite = floorSprite;
        base.InitializeMaterials(mapElement);
        AllWalls.Add(this);
        prevPos = MapElementComponent!.TemporaryOrRealPos;
        FixAroundPosition(prevPos);
    }

    protected override void UpdateInternal()
    {
        if (!IsPeaceful || MapElementComponent is not { IsInitialized: true } view || view.TemporaryOrRealPos == prevPos)
            return;
        FixAroundPosition(prevPos);
        prevPos = view.TemporaryOrRealPos;
        FixAroundPosition(prevPos);
    }

    protected override void OnDestroyMapElementComponent()
    {
        AllWalls.Remove(this);
        if (MapElementComponent is { MapElement: not null, FieldComponent: not null } view)
            FixAroundPosition(view.TemporaryOrRealPos);
        base.OnDestroyMapElementComponent();
    }

    private static (int X, int Y) ToCell(int pos) => (pos % Field.EXPECTED_WIDTH, pos / Field.EXPECTED_WIDTH);

    private static (int X, int Y)? GetCell(WallSpriteComponent wall)
        => wall.MapElementComponent is { MapElement: not null } view ? ToCell(view.TemporaryOrRealPos) : null;

    /// <summary>Updates the pictures of the wall at the cell and of the walls in front of it, which show their connection to it.</summary>
    private static void FixAroundPosition(int pos)
    {
        var (x, y) = ToCell(pos);
        foreach (var wall in AllWalls)
        {
            if (GetCell(wall) is var (wallX, wallY) && wallX <= x && wallY <= y && x + y - wallX - wallY <= Size + 1)
                wall.Draw(wall.GetNeighbourDirection());
        }
    }

    /// <summary>Returns the number of the wall's picture. Uses the positions of the views, because the player may be moving some walls.</summary>
    private int GetNeighbourDirection()
    {
        var connections = 0;
        if (GetCell(this) is not var (x, y))
            return connections;
        foreach (var other in AllWalls)
        {
            if (other == this || GetCell(other) is not var (otherX, otherY))
                continue;
            if ((otherX, otherY) == (x, y + Size))
                connections |= 1;
            else if ((otherX, otherY) == (x + Size, y))
                connections |= 2;
        }
        return connections;
    }

    private void Draw(int connections)
    {
        if (buildingSpriteRenderer?.Sprite is { Atlas: { } atlas } now && atlas.Find(now.Name[..^1] + connections) is { } picture)
            buildingSpriteRenderer.Sprite = picture;
    }

    private class Walls : HashSet<WallSpriteComponent>;
}
