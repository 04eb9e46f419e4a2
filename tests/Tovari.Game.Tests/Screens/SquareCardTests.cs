/*
 * Checks one SquareCardComponent, which shows cards, items, resources and statues, by calling its
 * setters and reading labels, sprites and colours back. xUnit creates a new instance of the class
 * for each test, so the constructor provides a new square and content carries over only between
 * calls within a test. Several tests rely on that and fill the same square repeatedly.
 */
using Velmora;

namespace Tovari;

[Collection("Shared state")]
public sealed class SquareCardTests : SessionTest
{
    private readonly SquareCardComponent square;

    public SquareCardTests() => square = SquareCardComponent.CreateAndGetSquareCardComponent(
        GUITemplatePaths.CARD_BOX_CARD_SCROLL_ITEM_DELAY, GUIViewNGUI.UITargetObject!.Transform)!;

    [Fact]
    public void Large_amounts_are_capped_for_items_but_not_for_resources()
    {
        var item = Master<EvolutionMaterialType>.Get(80000101);
        // Without a second number the amount is capped at 99,999 and has a separator; with one it
        // is written as amount/number without separators. An amount of 0 shows the item's name
        // instead.
        square.SetEvolutionMaterial(item, 123456);
        Assert.Equal("×99,999", square.Label!.Text);
        square.SetEvolutionMaterial(item, 123456, 7);
        Assert.Equal("99999/7", square.Label.Text);
        square.SetItemForPrizeContant(ItemBox.CategoryType.EvolutionMaterial, item.Id, 0);
        Assert.Equal(item.Name, square.Label.Text);
        square.SetRewardResource(new RewardResource(ResourceType.Gold, 1), 123456);
        Assert.Equal("×123,456", square.Label.Text);
    }

    [Fact]
    public void Reused_square_shows_nothing_of_its_previous_content()
    {
        var card = Player.Instance!.Cards[0];
        square.SetCardForCardBox(card, null, "cost", "card_remove", isNew: true);
        Assert.Equal((true, true, false), (IsShown(square.costLabel), IsShown(square.elementSprite), IsShown(square.label)));

        square.SetCardBoxElement(null, null, "", false, false, "card_remove");
        Assert.Equal(("card_remove", false, false), (square.CardSprite!.SpriteName, IsShown(square.elementSprite), IsShown(square.NewRibbonSprite)));

        // The same card again, after other content.
        square.SetCard(card, "");
        // The face has to return even though the card is the one set first; skipping it as
        // unchanged would leave card_remove in the picture.
        Assert.Equal((UIUtils.ToFaceSpriteName(card.Type), true), (square.CardSprite.SpriteName, IsShown(square.elementSprite)));
    }

    [Fact]
    public void Statue_keeps_its_proportions_and_the_next_item_is_square_again()
    {
        var picture = square.CardSprite!;
        // Read before the statue changes the size, because this is the value the next item has to
        // restore.
        var size = picture.Size;
        square.SetStatue(DecorationType.StatueOdrin, "");
        Assert.Equal(picture.NaturalSize.X / picture.NaturalSize.Y, picture.Width / picture.Height, 0.01);
        square.SetEvolutionMaterial(Master<EvolutionMaterialType>.Get(80000101), 1);
        Assert.Equal(size, picture.Size);
    }

    [Fact]
    public void Darkened_card_has_a_dark_number_of_limit_breaks()
    {
        square.SetLimitBreakCount(2);
        var number = square.SceneObject.GetComponentInNamedChild<Label>("Breaks", includeInactive: true)!;
        square.SetUIWidgetColorForCardBox(new Color(0.3f, 0.3f, 0.3f), Color.White);
        // The number gets twice the brightness of the card's colour: 0.3 becomes 0.6, and below,
        // neutral becomes white.
        Assert.Equal(new Color(0.6f, 0.6f, 0.6f), number.Color);
        square.SetUIWidgetColorForCardBox(Color.Neutral, Color.White);
        Assert.Equal(("2", Color.White), (number.Text, number.Color));
    }

    private static bool IsShown(Widget? widget) => widget!.SceneObject.ActiveSelf;
}
