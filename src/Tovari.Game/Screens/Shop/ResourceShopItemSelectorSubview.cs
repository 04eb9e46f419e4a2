using Tovari.Engine;

namespace Tovari;

/// <summary>What the resource shop has for the player's storages as they are now.</summary>
public class ResourceShopItemSelectorSubview(GUIViewNGUI view, SceneObject? parent, string elementPrefabPath) : GUIScrollSubviewPerPage(view, parent)
{
    public const string ElementName = "ShopItem";

    private const string GrayscaleShader = "Unlit/Transparent Colored UI Grayscale";

    private static readonly Color DISABLE_COLOR_TEXTURE = new(0.4f, 0.4f, 0.4f);
    private static readonly Color DISABLE_COLOR_LABEL_EFFECT = new(0, 0, 0, 0.5f);

    public bool IsEmpty { get; private set; } = true;

    /// <summary>The look of what can't be bought.</summary>
    /// <param name="logSuffix">Tells the entry's buttons apart in the log.</param>
    public static void SetDisable(
        VKUIDragPanelContentComponent element, string shader, SpriteWidget[] sprites, Label[] labels, VKUIButtonComponent[] buttons, string logSuffix)
    {
        if (element.texture.Exists())
            (element.texture.Shader, element.texture.Color) = (shader, DISABLE_COLOR_TEXTURE);
        if (element.background.Exists())
        {
            element.background.SpriteName += "_Disable";
            element.background.Color = UIUtils.ENABLED_COLOR;
        }
        foreach (var sprite in sprites.Where(sprite => sprite != element.background))
            sprite.Color = UIUtils.DISABLED_COLOR;
        foreach (var label in labels)
        {
            label.OutlineColor = DISABLE_COLOR_LABEL_EFFECT;
            label.Color = new(label.Color.R / 2, label.Color.G / 2, label.Color.B / 2);
        }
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
            if (items[i].CanDisplay(Player))
                AddItem(View.AddChild(ContentObject!, template), items[i], i);
        }
    }

    internal static void AddLogName(VKUIElementComponentNGUI button, string suffix)
    {
        if (suffix.Length > 0)
            button.LogName += "," + suffix;
    }

    private void AddItem(SceneObject it, ResourceShopItemInfo item, int index)
    {
        it.Name = ElementName;
        var element = it.GetComponent<VKUIDragPanelContentComponent>()!;
        element.Index = index;
        AddChild(element);
        it.GetComponentInNamedChild<SpriteWidget>("ResourceSprite", includeInactive: true)?.SpriteName = UIUtils.ResourceTypeToSpriteName(item.Type);

        var (canBuy, subject) = (item.CanPurchase(Player), UIUtils.ResourceShopInfoSubjectToDisplay(item));
        var amount = canBuy ? item.GetAddAmount(Player) : item.GetNominalAmount(Player);
        it.GetComponentInNamedChild<TextureWidget>("ItemTexture", includeInactive: true)!.Texture
            = Resources2.Load<Texture>(UIUtils.ToShopItemTexturePath(item.Type, item.Ratio.ToString()), allowNull: true);
        SafeUIUtils.SetTextLabel(it, "NameLabel", subject);
        SafeUIUtils.SetTextLabel(it, "AddAmountLabel", amount.ToString());
        SafeUIUtils.SetTextLabel(it, "PriceLabel", ConversionUtils.ResourceToGems(item.Type, amount).ToString());

        VKUIButtonComponent[] buttons = [.. it.GetComponentsInChildren<VKUIButtonComponent>()];
        if (canBuy)
            Array.ForEach(buttons, button => AddLogName(button, subject));
        else
            SetDisable(element, GrayscaleShader, [.. it.GetComponentsInChildren<SpriteWidget>()], [.. it.GetComponentsInChildren<Label>()], buttons, subject);
        IsEmpty = false;
    }
}
