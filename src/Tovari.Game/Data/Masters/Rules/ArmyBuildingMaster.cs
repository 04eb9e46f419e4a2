namespace Tovari;

public partial class ArmyBuildingMaster
{
    /// <summary>How many units of a card fit into a barrack or an ambush, and how much of it they take.</summary>
    /// <param name="size">Of the whole card.</param>
    /// <param name="unitCount">Units that the card deploys at once.</param>
    public static (int Units, int Size) GetSquad(int capacity, int size, int unitCount)
    {
        var unitSize = size / unitCount;
        // A card of more units than size: each weighs nothing, so all of them fit.
        var units = size <= capacity || unitSize == 0 ? unitCount : Math.Max(0, capacity / unitSize);
        return (units, Math.Min(capacity, unitSize * units));
    }
}
