namespace Tovari;

/// <summary>Puts a statue back into the storage.</summary>
[WireType]
public class RemoveDecorationCommand : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public int Position { get; set; }

    public int SubId { get; set; }

    public int Level { get; set; }

    public int AlertId { get; set; }

    public bool IsModifiedPlayer => true;

    public void Execute(Player player)
    {
        if (player.Field.GetMapElement(Position) is not Decoration statue || statue.GetSubId() != SubId || statue.Level != Level)
        {
            throw new InvalidOperationException($"Tried to remove decoration that wasn't there? Got {player.Field.GetMapElement(Position)}, "
                + $"expected {(DecorationType)SubId} level {Level}");
        }
        statue.Destroy();
        player.StorageData.Add((DecorationType)SubId, 1, false);
        statue.LogRemoveKPI(player.Id);
    }
}

/// <summary>Removes the obstacles whose clearing is finished, and gives the player the gems found there.</summary>
[WireType]
public class RemoveObstacleCommand : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    /// <summary>Unused; always false.</summary>
    public bool Result { get; private set; }

    public bool IsModifiedPlayer => true;

    public void Execute(Player player) => player.CashCompletedObstacles();
}

/// <summary>Changes the elemental attribute of the base, such as fire or water.</summary>
[WireType]
public class ChangeBuildingElementCommand : PlayerCommand
{
    public DateTime CommandTime { get; set; }

    public CardElement Element { get; set; }

    public bool IsModifiedPlayer => true;

    public void Execute(Player player) => player.Field.ChangeElement(Element);
}
