namespace Tovari;

/// <summary>The picture of who or what is in the making.</summary>
public partial class FieldTimeGaugeUIAction
{
    /// <summary>Without a card the picture stays.</summary>
    public void UpdateTexture(Card? card)
    {
        if (card != null)
            View.SetTexturePath(card.Type);
    }
}

public partial class FieldTimeGaugeUIView
{
    private SquareCardComponent? Square => RootObject?.GetComponentInChildren<SquareCardComponent>(includeInactive: true);

    public void SetTexturePath(CardType type) => Square?.SetCardAndLabel(type, "", "");

    public void SetTexturePath(SpellType type) => Square?.SetSpell(type, "", "");
}
