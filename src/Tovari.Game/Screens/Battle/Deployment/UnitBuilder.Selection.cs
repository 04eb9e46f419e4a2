namespace Tovari;

public partial class UnitBuilder
{
    /// <summary>Places the card that is chosen in the bar.</summary>
    public void CreateNewUnitEvent(VectorFixedPoint2 fixedPos)
    {
        if (BattleElementComponent.SelectedElement is Card card)
            CreateNewUnitEvent(card, fixedPos, VectorFixedPoint2.ZERO, false, null);
    }
}
