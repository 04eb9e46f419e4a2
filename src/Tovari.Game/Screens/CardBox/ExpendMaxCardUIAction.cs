/*
 * Asks the player to confirm the purchase of card box space and carries it out. The view computes
 * its texts once, in its constructor; the action reads price and gems again when OK is clicked,
 * then either reports the missing gems or runs the command and refreshes the card box.
 */
namespace Tovari;

/// <summary>Lets the player pay gems for more space in the card box.</summary>
public class ExpendMaxCardUIAction : GUISharedViewAction<ExpendMaxCardUIView>
{
    private readonly CardBoxUIAction cardBoxAction;

    public ExpendMaxCardUIAction(CardBoxUIAction cardBoxAction)
    {
        this.cardBoxAction = cardBoxAction;
        OnClick("OkButton", OnClickedOkButton);
        OnClick("CancelButton", View.Close);
    }

    private void OnClickedOkButton()
    {
        View.Close();
        // Read before the command runs, so that the final message names the space just bought and
        // not that of the next purchase.
        var (price, gems, room) = (Player.GetCurrentExpendMaxCardCountCost(), Player.Resources.Gems!, Player.GetCurrentExpendMaxCardCountValue());
        if (!gems.CanAfford(price))
        {
            // With a price of 100 and 30 gems, 70 are reported as missing.
            new NotEnoughGemsUIAction(price - gems.Amount, null).Perform();
            return;
        }
        GameLogicComponent.ExecutePlayerCommand(new ExpendMaxCardCountCommand(Player.MaxCardCount));
        cardBoxAction.UpdateExtensionButton();
        cardBoxAction.View.UpdateElementNumLabel();
        new MessageBoxUIAction("情報", $"{UIStrings.Get("MAX_CARD_COUNT")}を{room}枠拡張しました。").Perform();
    }
}

public class ExpendMaxCardUIView : GUIPopupView
{
    public ExpendMaxCardUIView()
    {
        var (size, room, price, gems) = (Player.MaxCardCount, Player.GetCurrentExpendMaxCardCountValue(), Player.GetCurrentExpendMaxCardCountCost(), Player.Resources.Gems!.Amount);
        var name = UIStrings.Get("MAX_CARD_COUNT");
        WindowTitle = name + "を拡張する";
        TemplatePathList.Add(GUITemplatePaths.EXPEND_MAX_CARD);
        Properties.Add(Text("DescriptionLabel", $"{UIStrings.Get("GEM")}を{price}個消費して、{name}を{room}枠拡張しますか？"));
        // Gems equal to the price are enough and leave 0.
        Properties.Add(Text("GemsLabel", gems >= price
            ? $"{UIUtils.ToAmount(gems)}個→{UIUtils.ToAmount(gems - price)}個"
            : UIUtils.SetLabelColor($"{price - gems}個不足しています！", UIUtils.ColorCodeToColor(UIUtils.OVER_COLOR_STRING))));
        Properties.Add(Text("MaxCardCountLabel", $"{size}→{size + room}"));
    }
}
