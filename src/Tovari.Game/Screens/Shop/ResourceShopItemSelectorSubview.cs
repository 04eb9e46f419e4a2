/*
 * Fills the resource shop's list with a row for each offer that CanDisplay accepts, and greys out
 * those that the player can't buy now. GenerateElements picks the offers and AddItem fills in a
 * row's labels, pictures and log names. Each row carries its offer's position in
 * ResourceShopItemManager.Items, from which ResourceShopUIAction finds the offer on a click.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Lists the offers of the resource shop. They depend on how full the player's storage is.</summary>
public class ResourceShopItemSelectorSubview(GUIViewNGUI view, SceneObject? parent, string elementPrefabPath) : GUIScrollSubviewPerPage(view, parent)
{
    public const string ElementName = "ShopItem";

    /// <summary>
    /// Turns false with the first row added, so it is meaningful only after the elements have been
    /// generated. ResourceShopUIView reads it to show or hide its empty message.
    /// </summary>
    public bool IsEmpty { get; private set; } = true;

    /// <summary>Darkens the pictures of an offer that can't be bought, but leaves its text readable.</summary>
    /// <param name="logSuffix">Added to the names of the offer's buttons in the log.</param>
    public static void SetDisable(
        VKUIDragPanelContentComponent element, SpriteWidget[] sprites, VKUIButtonComponent[] buttons, string logSuffix)
    {
        if (element.texture.Exists())
            element.texture.Color = UIUtils.Darken(element.texture.Color);
        if (element.background.Exists())
        {
            // The background has its own disabled sprite, so it gets a neutral colour here and is
            // skipped in the loop below. Call this once per row: a second call would append the
            // suffix again and darken the pictures further.
            element.background.SpriteName += "_Disable";
            element.background.Color = UIUtils.ENABLED_COLOR;
        }
        foreach (var sprite in sprites.Where(sprite => sprite != element.background))
            sprite.Color = UIUtils.Darken(sprite.Color);
        foreach (var button in buttons)
        {
            button.UpdateUIButtonColor(true);
            AddLogName(button, logSuffix);
        }
    }

    protected override void GenerateElements()
    {
        var template = SafeUIUtils.LoadTemplateWithAspectRatio(elementPrefabPath);
        var items = ResourceShopItemManager.Items;
        for (var i = 0; i < items.Length; i++)
        {
            // Passes the position in Items, not a running row number, because the click handler
            // indexes Items with it. If the second of three offers is hidden, the rows keep 0 and
            // 2.
            if (items[i].CanDisplay(Player))
                AddItem(View.AddChild(ContentObject!, template), items[i], i);
        }
    }

    internal static void AddLogName(VKUIElementComponentNGUI button, string suffix)
    {
        if (suffix.Length > 0)
            button.LogName += "," + suffix;
    }

    private void AddItem(SceneObject itemObject, ResourceShopItemInfo item, int index)
    {
        itemObject.Name = ElementName;
        var element = itemObject.GetComponent<VKUIDragPanelContentComponent>()!;
        element.Index = index;
        AddChild(element);
        itemObject.GetComponentInNamedChild<SpriteWidget>("ResourceSprite", includeInactive: true)?.SpriteName = UIUtils.ResourceTypeToSpriteName(item.Type);

        var (canBuy, subject) = (item.CanPurchase(Player), UIUtils.ResourceShopInfoSubjectToDisplay(item));
        // A buyable offer shows the same GetAddAmount figure as the confirmation, a blocked one
        // its nominal amount. The price label below is computed from the chosen amount, so both
        // labels of a row agree.
        var amount = canBuy ? item.GetAddAmount(Player) : item.GetNominalAmount(Player);
        itemObject.GetComponentInNamedChild<TextureWidget>("ItemTexture", includeInactive: true)!.Texture
            = Resources2.Load<Texture>(UIUtils.ToShopItemTexturePath(item.Type, item.Ratio.ToString()), allowNull: true);
        SafeUIUtils.SetTextLabel(itemObject, "NameLabel", subject);
        SafeUIUtils.SetTextLabel(itemObject, "AddAmountLabel", UIUtils.ToAmount(amount));
        SafeUIUtils.SetTextLabel(itemObject, "PriceLabel", UIUtils.ToAmount(ConversionUtils.ResourceToGems(item.Type, amount)));

        VKUIButtonComponent[] buttons = [.. itemObject.GetComponentsInChildren<VKUIButtonComponent>()];
        if (canBuy)
            Array.ForEach(buttons, button => AddLogName(button, subject));
        else
            SetDisable(element, [.. itemObject.GetComponentsInChildren<SpriteWidget>()], buttons, subject);
        IsEmpty = false;
    }
}
