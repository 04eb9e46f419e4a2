namespace Tovari;

/// <summary>The units that stroll through the player's own base, or through one that he visits.</summary>
public partial class GameLogicComponent
{
    private readonly StrollingUnits strollingUnits;

    /// <summary>Whether the server allows units to stroll through the base.</summary>
    internal bool AreStrollingUnitsAllowed { get; set; } = true;

    public bool IsNeedBuildModeUnits() => StrollingUnits.AreEnabled;

    public int AdjustBuildModeUnitCount(int baseCount) => StrollingUnits.ReduceCount(baseCount);

    public void InitializePeacefulUnitsMode() => strollingUnits.SubscribeToField();

    public void CreateBuildModeUnits() => strollingUnits.Restart();

    public void DestroyBuildModeUnits() => strollingUnits.Stop();

    public void SummonBuildModeUnits(List<Card> cardList) => strollingUnits.Summon(cardList);

    public void EnqueueBuildingUnits(MapElement mapElem, Card? card) => strollingUnits.EnqueueFrom(mapElem, card);

    /// <summary>Lets several units leave their building, one after another.</summary>
    public void EnqueueMultipleBuildModeUnits(int amount, MapElement mapElem, Card card) => strollingUnits.EnqueueSeveral(amount, mapElem, card);

    public void ReplaceInBuildModeUnitQueue(MapElement oldElem, MapElement? newElem) => strollingUnits.Replace(oldElem, newElem);

    public void RemoveFromBuildModeUnitQueue(MapElement mapElem) => strollingUnits.Remove(mapElem);

    public void RemoveFromBuildModeUnitQueue(Card card, MapElement? homeElem) => strollingUnits.Remove(card, homeElem);

    public void RemoveFromBuildModeUnitQueueAll() => strollingUnits.RemoveAll();
}
