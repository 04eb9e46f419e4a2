using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Shows a card, a spell, an item or a reward in a square. Each template only has the widgets that it needs, so any of them can be null.
/// </summary>
public partial class SquareCardComponent : Component, ITouchLogPicture
{
    [TemplateField] private SpriteWidget? cardSprite;
    [TemplateField] private SpriteWidget? cardSprite_BackGround;

    /// <summary>The emblem of the card's branch.</summary>
    [TemplateField] public SpriteWidget? elementSprite;
    [TemplateField] private SpriteWidget? frameSprite;
    [TemplateField] private SpriteWidget? evolutionIcon;

    /// <summary>The mark of a card that is in use. For locked cards, there is <see cref="cardLockSprite"/>.</summary>
    [TemplateField] private SpriteWidget? protectSprite;
    [TemplateField] private SpriteWidget? newRibbonSprite;
    [TemplateField] private Label? bonusLabel;
    [TemplateField] public Label? label;
    [TemplateField] private Label? rarityLabel;
    [TemplateField] public Label? costLabel;
    [TemplateField] private Label? limitBreakCounLabel;
    [TemplateField] private SpriteWidget? limitBreakCounLabel_BackGround;
    [TemplateField] private SpriteWidget? battleBackGroundSprite;
    [TemplateField] private SpriteWidget? cardLockSprite;

    /// <summary>The reason why the card can't be selected.</summary>
    [TemplateField] private Label? tagLabel;

    private SpriteAtlas? defaultCardSpriteAtlas;

    /// <summary>Whether a card was set. SetCard then ignores calls with the same type, because lists often set the same card again.</summary>
    private bool isSetCard;
    private CardType? cachedCardType;

    public Label? Label => label;

    public Label? BonusLabel => bonusLabel;

    public SpriteWidget? NewRibbonSprite => newRibbonSprite;

    public SpriteWidget? CardSprite => cardSprite;

    string? ITouchLogPicture.PictureName => cardSprite.Exists() ? cardSprite.SpriteName : null;

    /// <param name="nullpath">The sprite to show if there is no card.</param>
    public void SetCard(CardType? cardType, string nullpath)
    {
        if (isSetCard && cardType == cachedCardType)
            return;
        if (cardType == null)
        {
            SetVoidUnitCard(nullpath);
            return;
        }
        (isSetCard, cachedCardType) = (true, cardType);
        Set(cardSprite, UIUtils.ToFaceSpriteName(cardType));
        // A card without a portrait shows the icon of its branch.
        if (cardSprite is { Sprite: null })
            Set(cardSprite, UIUtils.ToBranchIconSpriteName(cardType));
        Set(cardSprite_BackGround, UIUtils.ToBackGroundFaceSpriteName(cardType));
        Set(frameSprite, cardType.CardSquareFrameName());
        SetFrameColor(Color.Neutral, includeInactive: true);
        Set(elementSprite, UIUtils.ToBranchEmblemSpriteName(cardType));
        Set(evolutionIcon, UIUtils.ToEvolutionLevelSmallSpriteName(cardType));
        Hide(protectSprite);
    }

    public void SetCard(Card? card, string nullpath) => SetCard(card?.Type, nullpath);

    public void SetCard(CardType? cardType, string? labelText, bool isNew, string nullpath)
    {
        newRibbonSprite ??= SceneObject.GetComponentInNamedChild<SpriteWidget>("NewRibbonSprite", includeInactive: false);
        Set(newRibbonSprite, isNew ? "new_ribbon" : "");
        SetCardForCardBox(cardType, labelText, nullpath);
    }

    /// <param name="labelText">"*", "cost", "sellprice" and "sidestory" stand for values of the card. Other texts are shown as they are.</param>
    public void SetCardForCardBox(CardType? cardType, string? labelText, string nullpath)
    {
        if (cardType != null)
        {
            var (rarity, cost) = labelText switch
            {
                "*" => (cardType.RarityLabelName(), ""),
                "cost" => ("", FormatAmount(ResourceType.Wheat, cardType.InitialMana)),
                "sellprice" => ("", FormatAmount(ResourceType.Milk, cardType.SellPrice)),
                "sidestory" => (FormatSideStoryStars(cardType), ""),
                _ => ("", ""),
            };
            Set(rarityLabel, rarity);
            Set(costLabel, cost);
            if (labelText is "*" or "cost" or "sellprice" or "sidestory")
                Hide(label);
            else
                Show(label, labelText);
        }
        SetCard(cardType, nullpath);
    }

    /// <param name="team">The team whose general can lower the cost; null for none.</param>
    public void SetCardForCardBox(Card? card, Team? team, string? labelText, string nullpath, bool isNew)
    {
        if (card == null)
            return;
        Set(newRibbonSprite, isNew ? "new_ribbon" : "");
        SetLimitBreakCount(card.LimitBreakCount);
        SetCardLockSprite(card);
        SetCardForCardBox(card.Type, labelText, nullpath);
        if (labelText == "cost")
            Set(costLabel, FormatAmount(ResourceType.Wheat, card.Size(GameEnvironment.GetCurrentPlayer()!, team)));
    }

    /// <param name="teamNumber">Not used.</param>
    public void SetCardAndLabel(CardType? cardType, string? labelText, string nullpath, int teamNumber = 0)
    {
        if (cardType != null)
            SetCaption(labelText);
        SetCard(cardType, nullpath);
    }

    /// <inheritdoc cref="SetCardAndLabel(CardType, string, string, int)"/>
    public void SetCardAndLabel(Card? card, string? labelText, string nullpath, int teamNumber = 0)
        => SetCardAndLabel(card?.Type, labelText, nullpath, teamNumber);

    public void SetAnonymousCardAndLabel(string? labelText, string nullpath)
    {
        SetCard((CardType?)null, nullpath);
        SetCaption(labelText);
    }

    public void SetRarityLabel(CardType cardType) => Set(rarityLabel, cardType.RarityLabelName());

    public void SetLimitBreakCount(int limitBreakCount)
    {
        if (!limitBreakCounLabel.Exists() || !limitBreakCounLabel_BackGround.Exists())
            return;
        limitBreakCounLabel.Text = limitBreakCount.ToString();
        limitBreakCounLabel.SceneObject.SetActive(limitBreakCount > 0);
        limitBreakCounLabel_BackGround.SceneObject.SetActive(limitBreakCount > 0);
    }

    public void SetCardLockSprite(Card card)
    {
        if (cardLockSprite.Exists())
            cardLockSprite.SceneObject.SetActive(card.IsLock);
    }

    /// <param name="text">The reason why the card can't be selected; null for none.</param>
    public void SetTag(string? text) => Set(tagLabel, text);

    public void SetSpell(SpellType? spellType, string? labelText, string nullpath)
    {
        if (spellType == null)
        {
            SetVoid(nullpath);
            return;
        }
        Set(cardSprite, UIUtils.ToFaceSpriteName(spellType));
        Set(frameSprite, UIUtils.ToSquareFrameName(spellType));
        Hide(elementSprite);
        Set(evolutionIcon, "card_evo_small_" + spellType.Level);
        Hide(rarityLabel);
        Hide(costLabel);
        Show(label, labelText);
        ClearSkillGauge();
    }

    public void SetVoid(string nullCardPath)
    {
        Clear(nullCardPath);
        Hide(protectSprite);
    }

    public void SetAllVoid(string nullCardPath)
    {
        Clear(nullCardPath);
        Hide(battleBackGroundSprite);
    }

    /// <summary>Instantiates a template that contains a square, and returns the square.</summary>
    internal static SquareCardComponent? CreateAndGetSquareCardComponent(string path, Transform parent)
        => SafeUIUtils.InstantiateWithAspectRatio(path, parent).GetComponentInChildren<SquareCardComponent>(includeInactive: true);

    /// <summary>Returns the resource's icon and the amount, in the normal colour even if the player can't afford it.</summary>
    private static string FormatAmount(ResourceType type, int amount) => UIUtils.GetResourceAmountStringForBitMap(type, amount, true);

    /// <summary>
    /// Returns how many stars the player has won in the card's side story, and how many there are. Empty if the card doesn't unlock a stage of a side
    /// story.
    /// </summary>
    private static string FormatSideStoryStars(CardType cardType)
    {
        var stageId = SideStoryData.Instance.GetStageIdByCardType(cardType);
        if (stageId == -1)
            return "";
        var area = SideStoryData.Instance.GetAreaByStageId(stageId);
        // The picture font shows the letter m as a star.
        return $"m{GameEnvironment.GetCurrentPlayer()!.StageResults.GetAreaStars(SideStoryData.Instance, area.AreaId)}/{area.GetMaxStars()}";
    }

    private static void Hide(Widget? widget)
    {
        if (widget.Exists())
            widget.SceneObject.SetActive(false);
    }

    private void SetVoidUnitCard(string nullCardPath)
    {
        SetVoid(nullCardPath);
        Set(battleBackGroundSprite, "window_battle_back_disable");
    }

    private void Clear(string nullCardPath)
    {
        if (cardSprite.Exists())
        {
            Set(cardSprite, nullCardPath);
            Hide(cardSprite_BackGround);
        }
        foreach (var widget in (ReadOnlySpan<Widget?>)
            [limitBreakCounLabel, limitBreakCounLabel_BackGround, frameSprite, elementSprite, newRibbonSprite, evolutionIcon, rarityLabel, costLabel, label, bonusLabel])
            Hide(widget);
        ClearSkillGauge();
        (isSetCard, cachedCardType) = (false, null);
    }

    private void ClearSkillGauge() => SceneObject.GetComponent<SkillGaugeComponent>()?.SetVoid();

    /// <summary>
    /// Sets the caption. An empty text leaves it unchanged. If the template doesn't set <see cref="label"/>, the first label is used.
    /// </summary>
    private void SetCaption(string? text)
    {
        if (string.IsNullOrEmpty(text))
            return;
        label ??= SceneObject.GetComponentInChildren<Label>();
        Show(label, text);
    }

    /// <summary>Sets the caption like <see cref="SetCaption"/>, but an empty text clears it.</summary>
    private void SetOrClearCaption(string? text)
    {
        SetCaption(text);
        if (string.IsNullOrEmpty(text))
            Show(label, text);
    }

    /// <summary>Shows the widget with this text or picture, or hides it if the name is empty.</summary>
    private void Set(Widget? widget, string? name)
    {
        if (string.IsNullOrEmpty(name))
            Hide(widget);
        else
            Show(widget, name);
    }

    private void Show(Widget? widget, string? name)
    {
        if (!widget.Exists())
            return;
        widget.SceneObject.SetActive(true);
        if (widget is Label text)
            text.Text = name;
        else if (widget is SpriteWidget sprite)
        {
            if (sprite == cardSprite)
            {
                defaultCardSpriteAtlas ??= sprite.Atlas;
                ExtraAtlasManager.ChangeSpriteAtlas(sprite, name ?? "", defaultCardSpriteAtlas);
                // SetStatue changes the aspect.
                sprite.Aspect = 0;
            }
            sprite.SpriteName = name;
        }
        else if (widget is TextureWidget picture)
        {
            picture.Texture = Resources2.Load<Texture>(FileUtils.AddExtension(name ?? "", ".png"), allowNull: false);
        }
    }
}
