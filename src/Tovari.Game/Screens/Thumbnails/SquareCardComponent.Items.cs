/*
 * Fills the square with items, resources, stamps and statues, and recolours its widgets.
 * SetCardBoxElement, SetBattleReward, SetItemSetContent and CreateItemSetContantData switch on the
 * kind of content and pass it to the setter for that kind. Those for items, resources and statues
 * handle the caption first and then call SetPicture for the picture, frame and background; cards
 * and spells go to the card setters of this class. The colour methods end in SetColor, which skips
 * missing widgets and, on request, hidden ones.
 */
using Tovari.Engine;
using Velmora;

namespace Tovari;

/// <summary>Shows items, resources and rewards.</summary>
public partial class SquareCardComponent
{
    /// <summary>
    /// Frame for whatever has no frame of its own; also the default in the private SetForItemType.
    /// </summary>
    private const string ItemFrame = "item_frame";

    /// <summary>
    /// An empty labelText clears the caption, so a square that is used again doesn't keep the text
    /// of its last item.
    /// </summary>
    public void SetForItemType(string texturePath, string squareFrameName, string? labelText)
    {
        SetOrClearCaption(labelText);
        SetPicture(texturePath, squareFrameName);
    }

    public void SetItem(Item item, string? labelText) => SetForItemType(item.TexturePath, GetFrameName(item), labelText);

    /// <summary>Shows an item with the amount as its caption.</summary>
    public void SetItem(ItemBox.CategoryType category, int typeId, int count)
    {
        // For a stamp category, the square stays as it is and only a warning is logged.
        if (IsItemCategory(category))
            SetItem(ItemBox.CreateNewItem(category, typeId), ToCaption(count));
    }

    /// <summary>Shows an item with its name as the caption, followed by the amount if that is positive.</summary>
    public void SetItemForPrizeContant(ItemBox.CategoryType category, int typeId, int count)
    {
        if (!IsItemCategory(category))
            return;
        var item = ItemBox.CreateNewItem(category, typeId);
        SetItem(item, count < 1 ? item.ItemName : item.ItemName + ToCaption(count));
    }

    /// <param name="nullPath">Not used: a resource without a picture clears the square.</param>
    public void SetResource(ResourceType type, string? labelText, string nullPath = "")
    {
        // The caption has to come first: SetAllVoid hides the label, so a resource without a
        // picture ends up without a caption too. An empty labelText keeps the old caption here,
        // unlike in SetRewardResource.
        SetCaption(labelText);
        if (UIUtils.ResourceTypeToBattleRewardIconName(type) is { Length: > 0 } picture)
            SetPicture(picture, ItemFrame);
        else
            SetAllVoid("");
    }

    /// <param name="nullPath">Not used: without a resource the square stays as it is.</param>
    public void SetRewardResource(RewardResource? resource, string? labelText, string nullPath = "")
    {
        if (resource == null)
            return;
        SetOrClearCaption(labelText);
        SetPicture(resource.TexturePath, ItemFrame);
    }

    /// <summary>
    /// Shows the full amount, because resources come in large amounts. <see cref="SetItem(ItemBox.CategoryType, int, int)"/> shows at most
    /// <see cref="ItemBoxSubview.DISPLAY_COUNT_MAX"/>.
    /// </summary>
    public void SetRewardResource(RewardResource? resource, int count, string nullPath = "") => SetRewardResource(resource, UIUtils.ToCount(count), nullPath);

    public void SetRewardStamp(StampRewardDefinition? stamp)
    {
        // Looks the label up here because Show does nothing without one, and the empty text below
        // doesn't pass through SetCaption, which otherwise does this search.
        label ??= SceneObject.GetComponentInChildren<Label>();
        if (stamp == null)
            return;
        Show(label, "");
        SetPicture(stamp.TexturePath, ItemFrame);
    }

    public void SetStatue(DecorationType type, string? labelText)
    {
        SetOrClearCaption(labelText);
        // Must run before the sprite is replaced below, because it sets a sprite name and resets
        // the aspect of cardSprite to 0. If there is no sprite from the field, this picture stays.
        SetPicture(PictureNames.StatueName(type), ItemFrame);
        // Uses the sprite from the field, which isn't square, instead of one from the interface.
        if (cardSprite.Exists() && DecorationSpriteComponent.GetSprite(type) is { } picture)
            (cardSprite.Sprite, cardSprite.Aspect, cardSprite.WidthFollowsHeight) = (picture, picture.Size.X / picture.Size.Y, true);
    }

    /// <param name="isCheckProtected">Whether to mark cards that are in use.</param>
    public void SetCardBoxElement(ICardBoxElement? elem, Team? team, string? labelText, bool isCheckProtected, bool isNew, string nullpath)
    {
        // Only cards use team, isCheckProtected and isNew. Stamps also ignore labelText, because
        // SetRewardStamp empties the caption.
        switch (elem)
        {
            case Card card:
                SetCardForCardBox(card, team, labelText, nullpath, isNew);
                // Comes after the card is set, because SetCard hides protectSprite when it shows
                // another type and would remove the mark again.
                if (isCheckProtected)
                    UpdateInUseMark(card);
                break;
            case Spell spell:
                SetSpell(spell.SpellType, labelText, nullpath);
                break;
            case Item item:
                SetItem(item, labelText);
                break;
            case RewardResource resource:
                SetRewardResource(resource, labelText);
                break;
            case StampRewardDefinition stamp:
                SetRewardStamp(stamp);
                break;
            case StatueElement statue:
                SetStatue(statue.Type, labelText);
                break;
            default:
                // Null is an ordinary empty square, so only an unknown type is logged. Both clear
                // the square.
                if (elem != null)
                    LogService.LogWarning("Unexpected element type !! " + elem.GetType().Name);
                SetVoid(nullpath);
                break;
        }
    }

    public void SetBattleReward(IBattleRewardElement? elem)
    {
        switch (elem)
        {
            case null:
                SetVoid("");
                break;
            case Card card:
                SetCard(card.Type, "");
                // SetCard doesn't touch the rarity label, so it is filled separately.
                SetRarityLabel(card.Type);
                break;
            // Has to stand before the case for Item: LimitBreakingMaterial is an Item too, and the
            // first matching case wins.
            case LimitBreakingMaterial or ActivateStoryMaterial or ResourceRecoveryItem:
                // The square stays as it is.
                break;
            case Item item:
                SetItem(item, ToCaption(item.Number));
                break;
            case RewardResource resource:
                SetRewardResource(resource, resource.Number);
                break;
            case StampRewardDefinition stamp:
                SetRewardStamp(stamp);
                break;
        }
    }

    public void SetItemSetContent(ItemSet.Content content)
    {
        // Items and statues show this amount capped by ToCaption, cards and resources show it in
        // full through UIUtils.ToCount, and stamps show none.
        var count = content.Amount.CurrentAmount;
        switch (content.Data)
        {
            // Comes first because the cases below test only the type and would also match
            // unsupported data.
            case { IsSupported: false }:
                SetVoid("");
                break;
            case ItemSet.ItemData item:
                SetItem(item.Category, item.TypeId, count);
                break;
            case ItemSet.CardData card:
                SetCardAndLabel(Master<CardType>.Get(card.TypeId), UIUtils.ToCount(count), "");
                break;
            case ItemSet.ResourceData resource:
                SetResource(resource.Type, UIUtils.ToCount(count));
                break;
            case ItemSet.StampData stamps:
                SetRewardStamp(new StampRewardDefinition(stamps.Ids));
                break;
            case ItemSet.StorableData statue:
                SetStatue((DecorationType)statue.Type, ToCaption(count));
                break;
        }
    }

    /// <summary>Creates a square with the content's name below it.</summary>
    public static SceneObject CreateItemSetContantData(ItemSet.Content content, Transform parent)
    {
        var squareObject = SafeUIUtils.InstantiateWithAspectRatio(
            content.Data is ItemSet.CardData ? GUITemplatePaths.ITEM_CONTANT_SCROLL_CARD : GUITemplatePaths.ITEM_CONTANT_SCROLL_ITEM, parent);
        var square = squareObject.GetComponentInChildren<SquareCardComponent>()!;
        // The amount at which a number follows the name differs: items and resources show it from
        // 1, cards and statues from 2. So a count of 1 gives a card's bare name, but an item's
        // name with the amount.
        var count = content.Amount.CurrentAmount;
        switch (content.Data)
        {
            case ItemSet.ItemData item:
                square.SetItemForPrizeContant(item.Category, item.TypeId, count);
                break;
            case ItemSet.CardData { TypeId: var id }:
                var type = Master<CardType>.Get(id);
                square.SetCardAndLabel(type, count > 1 ? type.Name + UIUtils.ToCount(count) : type.Name, "");
                break;
            case ItemSet.ResourceData { Type: var resource }:
                // For a count of 0 the text is empty, and SetCaption then leaves the label's
                // present text unchanged.
                square.SetResource(resource, count > 0 ? NameUtils.GetDisplayName(resource) + UIUtils.ToCount(count) : "");
                break;
            case ItemSet.StampData stamps:
                square.SetRewardStamp(new StampRewardDefinition(stamps.Ids));
                // Must follow SetRewardStamp, which has just emptied the caption.
                square.SetCaption(stamps.ProductName);
                break;
            case ItemSet.StorableData statue:
                square.SetStatue((DecorationType)statue.Type, statue.GetDisplayName(false) + (count > 1 ? ToCaption(count) : ""));
                break;
        }
        return squareObject;
    }

    /// <summary>
    /// Fades the three texts only; the pictures keep their alpha.
    /// </summary>
    public void SetUIWidgetAlpha(float alpha)
    {
        foreach (var text in (ReadOnlySpan<Label?>)[label, rarityLabel, costLabel])
        {
            if (text.Exists())
                text.Alpha = alpha;
        }
    }

    public void SetUIWidgetColor(Color color) => SetUIWidgetColor(color, color);

    public void SetUIWidgetColor(Color color, Color labelColor) => SetColors(color, labelColor, includeInactive: false);

    /// <summary>Like <see cref="SetUIWidgetColor(Color, Color)"/>, but also changes hidden widgets.</summary>
    public void SetUIWidgetColorForCardBox(Color color, Color labelColor) => SetColors(color, labelColor, includeInactive: true);

    /// <summary>Changes the colours of the picture and its background only.</summary>
    public void SetUIWidgetTweenColor(Color color, bool includeInactive)
    {
        SetColor(cardSprite, color, includeInactive);
        SetColor(cardSprite_BackGround, color, includeInactive);
    }

    /// <summary>
    /// Includes a hidden caption, so that it already has this colour when it is shown later.
    /// </summary>
    public void SetLabelColor(Color color) => SetColor(label, color, includeInactive: true);

    public void SetLabelOutlineColor(Color color)
    {
        if (label.Exists())
            label.OutlineColor = color;
    }

    /// <summary>Returns whether a category contains items. The category for stamps doesn't, because the item box doesn't store stamps.</summary>
    private static bool IsItemCategory(ItemBox.CategoryType category)
    {
        if (category != ItemBox.CategoryType.Stamp)
            return true;
        LogService.LogWarning("Unexpected categoryType !! " + category);
        return false;
    }

    /// <summary>
    /// Caps the top only: one more than the limit shows the limit, while a negative count passes
    /// through unchanged.
    /// </summary>
    private static string ToCaption(int count) => UIUtils.ToCount(Math.Min(count, ItemBoxSubview.DISPLAY_COUNT_MAX));

    /// <summary>
    /// Gives "3/5" for 3 owned and 5 needed if the limit is at least 5. Each side is capped
    /// separately, so two different amounts above the limit look the same.
    /// </summary>
    internal static string ToCaption(int owned, int needed)
        => $"{Math.Min(owned, ItemBoxSubview.DISPLAY_COUNT_MAX)}/{Math.Min(needed, ItemBoxSubview.DISPLAY_COUNT_MAX)}";

    /// <summary>Marks a card that is in use, unless a tag already explains why it can't be selected.</summary>
    private void UpdateInUseMark(Card card)
    {
        // Reads whether the tag is visible now, so SetTag has to be called before this. A template
        // without a tag label counts as having no tag, and the mark can show.
        if (protectSprite.Exists())
            protectSprite.SceneObject.SetActive(tagLabel is not { SceneObject.ActiveSelf: true } && card.IsAssigning(GameEnvironment.GetCurrentPlayer()!));
    }

    private static string GetFrameName(Item item) => item switch
    {
        EvolutionMaterial material => UIUtils.SquareFrameName(material.Type),
        LimitBreakingMaterial material => UIUtils.SquareFrameName(material.Type),
        _ => ItemFrame,
    };

    private static void SetColor(Widget? widget, Color color, bool includeInactive)
    {
        if (widget.Exists() && (includeInactive || widget.SceneObject.ActiveSelf))
            widget.Color = color;
    }

    /// <summary>
    /// Multiplies by the tint of the card type, which a plain colour would wipe out. SetCard
    /// therefore stores isSetCard and cachedCardType before it calls this.
    /// </summary>
    private void SetFrameColor(Color color, bool includeInactive)
        => SetColor(frameSprite, color * UIUtils.GetFrameTint(isSetCard ? cachedCardType : null), includeInactive);

    /// <summary>
    /// Set also shows widgets again that an earlier Clear has hidden, such as the background. An
    /// empty name hides its widget instead.
    /// </summary>
    private void SetPicture(string picture, string frame)
    {
        Set(cardSprite, picture);
        Set(frameSprite, frame);
        Set(cardSprite_BackGround, "item_bg");
    }

    /// <summary>Pictures and texts need separate colours, because the neutral value is 0.5 for pictures and 1 for texts.</summary>
    private void SetColors(Color color, Color labelColor, bool includeInactive)
    {
        // The frame is missing from this list because SetFrameColor has to mix in its tint.
        foreach (var picture in (ReadOnlySpan<Widget?>)
            [cardSprite, cardSprite_BackGround, elementSprite, evolutionIcon, limitBreakCounLabel_BackGround, cardLockSprite])
            SetColor(picture, color, includeInactive);
        SetFrameColor(color, includeInactive);
        // The limit break number is left out: below, a picture colour of 0.5 becomes 0.5 * 2 = 1,
        // the neutral value for texts.
        foreach (var text in (ReadOnlySpan<Widget?>)[label, rarityLabel, costLabel])
            SetColor(text, labelColor, includeInactive);
        // This number is white, on a badge. So it is darkened like the pictures, not coloured like the other texts.
        SetColor(limitBreakCounLabel, color * new Color(2, 2, 2), includeInactive);
    }
}
