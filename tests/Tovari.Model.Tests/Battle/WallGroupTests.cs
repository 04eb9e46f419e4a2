/*
 * Checks how adjoining walls form groups and which of them are extraneous, meaning not part of a
 * closed ring. Walls are two cells wide, so neighbours lie 2 apart. InitializeWallGroups must run
 * after the walls are placed, and AdjustWallGroups after one is destroyed.
 */
namespace Tovari;

[Collection("Masters")]
public class WallGroupTests
{
    private readonly Field field = new();

    public WallGroupTests() => SampleBuildings.Load();

    [Fact]
    public void Destroying_a_wall_splits_its_group()
    {
        Wall[] walls = [.. Enumerable.Range(0, 5).Select(i => Create(20 + 2 * i, 20))];
        var other = Create(40, 40);
        field.InitializeWallGroups();
        Assert.Single(walls.Select(wall => wall.GroupId).Distinct());
        Assert.NotEqual(walls[0].GroupId, other.GroupId);
        Assert.True(other.Extraneous);

        var (old, broken) = (walls[0].GroupId, walls[2]);
        field.DestroyBuilding(broken);
        field.AdjustWallGroups(broken);
        Assert.Equal((walls[0].GroupId, walls[3].GroupId), (walls[1].GroupId, walls[4].GroupId));
        Assert.NotEqual(walls[0].GroupId, walls[4].GroupId);
        // One half keeps the old number and the other gets a new one; which half is left open.
        Assert.Contains(old, new[] { walls[0].GroupId, walls[4].GroupId });
        Assert.NotEqual(walls[4].GroupId, other.GroupId);
    }

    [Fact]
    public void Walls_of_a_closed_ring_are_not_extraneous_but_its_stub_is()
    {
        var ring = new List<Wall>();
        foreach (var cell in new VectorInt2(8, 8).All().Where(cell => cell.x is 0 or 7 || cell.y is 0 or 7))
            ring.Add(Create(20 + 2 * cell.x, 20 + 2 * cell.y));
        // Touches the ring's right side at x = 34, so it joins the group without enclosing
        // anything.
        var stub = Create(36, 30);
        field.InitializeWallGroups();
        Assert.All(ring, wall => Assert.False(wall.Extraneous));
        Assert.Equal((ring[0].GroupId, true), (stub.GroupId, stub.Extraneous));
    }

    private Wall Create(int x, int y) =>
        (Wall)field.CreateMapElement(field.Map.GetPosFromXY(x, y), MapType.Wall, 0, 0)!;
}
