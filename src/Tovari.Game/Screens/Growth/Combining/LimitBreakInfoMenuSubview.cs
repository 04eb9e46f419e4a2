/*
 * Previews one further limit break of the base card, which must be set before Initialize.
 * Initialize fills in the levels and break counts once, as they don't depend on the selection, and
 * UpdateSubview then refreshes only the number of selected cards.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>The side panel while the player selects material cards for a limit break. Shows its effect, and how many cards are selected.</summary>
public class LimitBreakInfoMenuSubview : CardBoxInfoMenuSubview, CardBoxInfoMenuSubview.IBaseCard
{
    [TemplateField] private SquareCardComponent cardComp;
    [TemplateField] private Label currentLevelLabel;
    [TemplateField] private Label nextLevelLabel;
    [TemplateField] private Label nextMaxLevelLabel;
    [TemplateField] private Label currentBreakingCountLabel;
    [TemplateField] private Label nextBreakingCountLabel;
    [TemplateField] private Label nextBreakingCountMaxLabel;
    [TemplateField] private Label materialCountLabel;

    public Card? BaseCard { get; set; }

    public override void Initialize(List<Card> selectedCards)
    {
        var (card, count) = (BaseCard!, BaseCard!.LimitBreakCount);
        cardComp.SetCard(card, "");
        (currentLevelLabel.Text, nextLevelLabel.Text) = ($"{card.Level}/{card.CurrentMaxLevel}", card.Level + "/");
        // The card is still unchanged here, so the new maximum is looked up for one break more:
        // with a count of 1, the one for 2.
        nextMaxLevelLabel.Text = card.GetMaxLevelByLimitBreakCount(count + 1).ToString();
        (currentBreakingCountLabel.Text, nextBreakingCountLabel.Text) = ($"{count}/{Card.MAX_COUNT_OF_LIMIT_BREAK}", (count + 1).ToString());
        nextBreakingCountMaxLabel.Text = "/" + Card.MAX_COUNT_OF_LIMIT_BREAK;
        UpdateSubview(selectedCards);
    }

    /// <summary>
    /// With two cards selected and three needed, this shows 2/3.
    /// </summary>
    public override void UpdateSubview(List<Card> selectedCards)
        => materialCountLabel.Text = $"{selectedCards.Count}/{BaseCard!.GetLimitBreakMaterialCount()}";
}
