namespace Tovari;

/// <summary>The units that stroll through the player's own base, or through one that he visits.</summary>
public partial class GameLogicComponent
{
    private readonly StrollingUnits strollingUnits;

    /// <summary>Whether the server allows units to stroll through the base.</summary>
    internal bool AreStrollingUnitsAllowed { get; set; } = true;

    public bool IsNeedBuildModeUnits() => StrollingUnits.AreEnabled;

    /// <summary>Returns how many units of a group stroll through the base.</summary>
    public int AdjustBuildModeUnitCount(int baseCount) => StrollingUnits.ReduceCount(baseCount);

    public void InitializePeacefulUnitsMode() => strollingUnits.SubscribeToField();

    /// <summary>Removes all strolling units and starts again on the current field.</summary>
    public void CreateBuildModeUnits() => strollingUnits.Restart();

    /// <summary>Stops the simulation of the strolling units, but doesn't remove them.</summary>
    public void DestroyBuildModeUnits() => strollingUnits.Stop();

    public void SummonBuildModeUnits(List<Card> cardList) => strollingUnits.Summon(cardList);

    public void EnqueueBuildingUnits(MapElement mapElem, Card? card) => strollingUnits.EnqueueFrom(mapElem, card);

    /// <summary>Lets several units leave their building at random times.</summary>
    public void EnqueueMultipleBuildModeUnits(int amount, MapElement mapElem, Card card) => strollingUnits.EnqueueSeveral(amount, mapElem, card);

    public void ReplaceInBuildModeUnitQueue(MapElement oldElem, MapElement? newElem) => strollingUnits.Replace(oldElem, newElem);

    /// <summary>Removes the units that live in the building or are inside it.</summary>
    public void RemoveFromBuildModeUnitQueue(MapElement mapElem) => strollingUnits.Remove(mapElem);

    /// <summary>Removes the card's units that live in the building, even if they are outside.</summary>
    /// <param name="homeElem">Null for units without a home. Of these, only the ones outside buildings are removed.</param>
    public void RemoveFromBuildModeUnitQueue(Card card, MapElement? homeElem) => strollingUnits.Remove(card, homeElem);

    public void RemoveFromBuildModeUnitQueueAll() => strollingUnits.RemoveAll();
}
