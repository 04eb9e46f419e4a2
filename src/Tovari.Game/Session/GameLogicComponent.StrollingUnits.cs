namespace Tovari;

/// <summary>The units that stroll through the home base.</summary>
public partial class GameLogicComponent
{
    private readonly StrollingUnits residents;

    /// <summary>Whether the server allows units to stroll through the base.</summary>
    internal bool AreResidentsAllowed { get; set; } = true;

    public bool IsNeedBuildModeUnits() => StrollingUnits.AreEnabled;

    public int AdjustBuildModeUnitCount(int baseCount) => StrollingUnits.AdjustCount(baseCount);

    public void InitializePeacefulUnitsMode() => residents.SubscribeToField();

    public void CreateBuildModeUnits() => residents.Create();

    public void DestroyBuildModeUnits() => residents.Stop();

    public void SummonBuildModeUnits(List<Card> cardList) => residents.Summon(cardList);

    public void EnqueueBuildingUnits(MapElement mapElem, Card? card) => residents.EnqueueFrom(mapElem, card);

    /// <summary>Lets several units leave their building, one after another.</summary>
    public void EnqueueMultipleBuildModeUnits(int amount, MapElement mapElem, Card card) => residents.EnqueueSeveral(amount, mapElem, card);

    public void ReplaceInBuildModeUnitQueue(MapElement oldElem, MapElement? newElem) => residents.Replace(oldElem, newElem);

    public void RemoveFromBuildModeUnitQueue(MapElement mapElem) => residents.Remove(mapElem);

    public void RemoveFromBuildModeUnitQueue(Card card, MapElement? homeElem) => residents.Remove(card, homeElem);

    public void RemoveFromBuildModeUnitQueueAll() => residents.RemoveAll();
}
