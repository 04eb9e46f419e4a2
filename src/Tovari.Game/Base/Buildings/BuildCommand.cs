/*
 * Finishes a building that already stands at the given cell: it refreshes the builder limit if the
 * command names a builders' hut, then sets the alert id. It neither places nor charges anything,
 * and throws when the cell is empty.
 */
namespace Tovari;

/// <summary>Confirms a building that the player has placed and paid for.</summary>
[WireType]
public class BuildCommand : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public int Position { get; set; }

    public MapType MapType { get; set; }

    public int SubId { get; set; }

    public int Level { get; set; }

    public int AlertId { get; set; }

    public bool IsModifiedPlayer => true;

    public void Execute(Player player)
    {
        var element = player.Field.GetMapElement(Position) ?? throw new InvalidOperationException("Nothing was built at " + Position);
        if (MapType == MapType.BuildersHut)
            player.Field.UpdateBuilderLimit();
        element.SetAlertId(AlertId);
    }
}
