namespace Tovari;

public partial class UnitBuilder
{
    /// <summary>Summons the selected card.</summary>
    public void CreateNewUnitEvent(VectorFixedPoint2 fixedPos)
    {
        if (BattleElementComponent.SelectedElement is Card card)
            CreateNewUnitEvent(card, fixedPos, VectorFixedPoint2.ZERO, false, null);
    }
}
