/*
 * Fills the side panel of the card sale from the selected cards. Initialize sets the two fixed
 * titles and then hands the list to UpdateSubview, which derives price, counter and warnings from
 * the whole list on each call, so no running totals have to be kept in step with the selection.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// The panel next to the cards while the player selects which ones to sell. Shows their price, and warnings if valuable cards are among them.
/// </summary>
public class SellCardInfoMenuSubview : CardBoxInfoMenuSubview
{
    [TemplateField] private Label priceLabel;
    [TemplateField] private Label selectedCountLabel;
    [TemplateField] private Label infoTitleLabel;
    [TemplateField] private Label warningTitleLabel;
    [TemplateField] private Label warningLabel;

    public override void Initialize(List<Card> selectedCards)
    {
        infoTitleLabel.Text = UIStrings.Get("CHARACTER_SALE_INSTRUCTION");
        warningTitleLabel.Text = UIStrings.Get("INCLUDED_CHARACTERS");
        UpdateSubview(selectedCards);
    }

    public override void UpdateSubview(List<Card> selectedCards)
    {
        const int MaxCount = SellCardsCommand.MAX_COUNT;
        priceLabel.Text = UIUtils.ResourceTypeToFontType(SellCardsCommand.RESOURCE_TYPE) + UIUtils.ToAmount(selectedCards.Sum(static card => card.GetSellPrice()));
        // The comparison is strict, so the condition is already false when exactly MaxCount cards
        // are selected, not only beyond that.
        selectedCountLabel.Text = UIUtils.GetColorLabelString($"{selectedCards.Count}/{MaxCount}", selectedCards.Count < MaxCount, UIUtils.WARNING_COLOR_STRING);
        warningLabel.Text = SellCardConfirmUIView.GetWarningMessage(selectedCards);
        // The message is empty if there are no reasons against the sale, so its length decides
        // whether the instruction or the warnings are visible, never both.
        var isHarmless = warningLabel.Text.Length == 0;
        infoTitleLabel.SceneObject.SetActive(isHarmless);
        warningTitleLabel.SceneObject.SetActive(!isHarmless);
        warningLabel.SceneObject.SetActive(!isHarmless);
    }
}
