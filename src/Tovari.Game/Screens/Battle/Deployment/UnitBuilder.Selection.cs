namespace Tovari;

public partial class UnitBuilder
{
    /// <summary>Deploys the platoon of the selected card.</summary>
    public void CreateNewUnitEvent(VectorFixedPoint2 fixedPos)
    {
        if (BattleElementComponent.SelectedElement is Card card)
            CreateNewUnitEvent(card, fixedPos, VectorFixedPoint2.ZERO, false, null);
    }
}
