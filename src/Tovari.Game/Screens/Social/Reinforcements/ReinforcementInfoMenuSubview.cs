/*
 * Computes what the selected cards cost to send and shows it beside the first card's figures and
 * the recipient's gauge. The free space is read from the gauge, so prices and unit counts follow
 * the last UpdateCost. A changed selection arrives through UpdateSubview, which recalculates
 * NeedCost, redraws and then raises OnUpdateSubviewObservers. UpdateCost moves the gauge but keeps
 * NeedCost, so its caller has to trigger a selection update before the price fits the new space.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>The panel for sending a card to another player. Shows the selected card, and how full the recipient's reinforcement castle is.</summary>
public class ReinforcementInfoMenuSubview : CardBoxInfoMenuSubview
{
    private const string NoValue = "-";

    /// <summary>How many times a player can answer one request.</summary>
    private const int MaxSendCount = 1;

    [TemplateField] private Label targetNameLabel;
    [TemplateField] private ReinfCostGaugeUIViewComponent reinfGaugeComp;
    [TemplateField] private Label countLabel;
    [TemplateField] private VKUIButtonComponent detailsButton;
    [TemplateField] private Label costLabel;
    [TemplateField] private SpriteWidget battleTypeIcon;
    [TemplateField] private Label battleTypeLabel;
    [TemplateField] private Label unitSizeLabel;
    [TemplateField] private ProgressBar unitHpBar;
    [TemplateField] private Label unitHpLabel;
    [TemplateField] private Label unitAbilityTitle;
    [TemplateField] private ProgressBar unitAbilityBar;
    [TemplateField] private Label unitAbilityLabel;
    [TemplateField] private Label unitCountLabel;
    [TemplateField] private SquareCardComponent cardComp;

    /// <summary>Raised when <see cref="NeedCost"/> has been updated.</summary>
    public event Action? OnUpdateSubviewObservers;

    /// <summary>Price for sending the selected cards, in wheat.</summary>
    public int NeedCost { get; private set; }

    /// <summary>
    /// With 30 of 40 used this is 10. Until UpdateCost has run, both gauge numbers are 0 and so is
    /// the space.
    /// </summary>
    private int RemainingSpace => reinfGaugeComp.Max - reinfGaugeComp.Value;

    public override void Initialize(List<Card> selectedCards) => UpdateSubview(selectedCards);

    public override void UpdateSubview(List<Card> selectedCards)
    {
        // An empty selection sums to 0. Each card is priced against the whole free space, not
        // against what the cards before it would leave.
        NeedCost = selectedCards.Sum(card => card.CalcReinforcementCost(RemainingSpace));
        UpdateSendCostLabel();
        UpdateUnitStatus(selectedCards.FirstOrDefault());
        // Comes last, because observers read NeedCost, for example to enable the send button only
        // when it is above 0.
        OnUpdateSubviewObservers?.Invoke();
    }

    public void SetTargetName(string name) => targetNameLabel.Text = name;

    /// <summary>Shows how full the other player's reinforcement castle is.</summary>
    public void UpdateCost(int value, int max)
    {
        reinfGaugeComp.UpdateGauge(value, max);
        UpdateSendCostLabel();
    }

    /// <summary>Shows how many more times the player can answer the request.</summary>
    public void UpdateCount(int sent) => countLabel.Text = $"{MaxSendCount - sent}/{MaxSendCount}";

    /// <summary>
    /// Adds to the handlers already there, so two calls on one panel would make a tap run both
    /// actions.
    /// </summary>
    public void SetOnClickDetailsButton(Action action) => detailsButton.ClickEvent += _ => action();

    private void UpdateSendCostLabel() => costLabel.Text = UIUtils.GetResourceAmountStringForBitMap(ResourceType.Wheat, NeedCost);

    private void UpdateUnitStatus(Card? card)
    {
        battleTypeIcon.SceneObject.SetActive(card != null);
        if (card != null)
            (battleTypeIcon.SpriteName, unitAbilityTitle.Text) = (UIUtils.ToBranchIconSpriteName(card.Type), card.Type.AbilityValueDescription);
        battleTypeLabel.Text = card == null ? NoValue : NameUtils.GetName(card.Type.Branch);
        unitSizeLabel.Text = card?.CalcReinforcementCost(RemainingSpace).ToString() ?? NoValue;
        unitCountLabel.Text = card == null ? NoValue : card.CalcReinforcementUnitCount(RemainingSpace) + "体";
        UpdateBar(unitHpBar, unitHpLabel, card?.Hp(null, null), card?.FinalMaxHp(null, null));
        UpdateBar(unitAbilityBar, unitAbilityLabel, card?.AbilityValue(null, null), card?.FinalMaxAbilityValue(null, null));
        cardComp.SceneObject.SetActive(card != null);
        if (card != null)
            cardComp.SetCard(card, "");
    }

    /// <summary>
    /// Without a card both numbers are null: the label gets a dash, and comparing a null max with 0
    /// is false, so the bar gets 0 and the cast, which would throw on a null value, is not reached.
    /// 50 of 200 gives 0.25.
    /// </summary>
    private static void UpdateBar(ProgressBar bar, Label label, int? value, int? max)
    {
        label.Text = value is { } amount ? UIUtils.ToAmount(amount) : NoValue;
        bar.Value = max > 0 ? (float)value! / max.Value : 0;
    }
}
