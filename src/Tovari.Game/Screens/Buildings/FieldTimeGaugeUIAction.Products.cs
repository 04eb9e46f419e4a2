namespace Tovari;

/// <summary>The picture in a gauge of type <see cref="TimeGaugeType.UNIT_GAUGE"/>: the evolving card or the spell in production.</summary>
public partial class FieldTimeGaugeUIAction
{
    /// <summary>Shows the picture of a card. Null keeps the current picture.</summary>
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
