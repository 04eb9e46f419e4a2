/*
 * Opens a popup for one ability, which compares the card's value without and with it, lists the
 * materials and lets the player unlock it. The action's constructor checks the unlock status once
 * and passes it to the view, where it decides the status text and the look of the materials; the
 * same status decides the buttons. OnCreated reads these properties, so they must be set before
 * the view is created. A successful unlock closes the popup and plays the animation on the icon in
 * the parent screen. When the popup is destroyed, it shows the parent screen again if that still
 * exists.
 */
using Tovari.Engine;
using Velmora;

namespace Tovari;

/// <summary>Shows the effect of an ability on the card, and the materials that it costs.</summary>
public class CardAbilityUnlockUIAction : GUISharedViewAction<CardAbilityUnlockUIView>
{
    private readonly CardAbilityUIView parentView;
    private readonly CardAbilityIconComponent iconComp;

    public CardAbilityUnlockUIAction(CardAbilityUIView parentView, CardAbilityIconComponent iconComp)
    {
        (this.parentView, this.iconComp) = (parentView, iconComp);
        // The icon must belong to a cell with an ability; the icon of an empty cell has no type to
        // show here.
        var (card, type) = (parentView.OwnerCard, iconComp.AbilityType!);
        var status = card.CardAbility.CheckUnlockCardAbility(Player, type.Id);
        var isUnlocked = status == CardAbilityUnlockStatus.Unlocked;
        (View.ParentView, View.AbilityType, View.UnlockStatus, View.WindowTitle) = (parentView, type, status, type.Name);
        // Visible for every status except Unlocked, but enabled only for OK. With missing
        // requirements the player thus sees a disabled button, and the reason stands in the
        // description.
        Properties.Add(new GUIControllerInfo
        {
            Name = "UnlockButton", Visible = !isUnlocked, Enabled = status == CardAbilityUnlockStatus.OK, CallDisableButtonEvent = true, ClickEvent = _ => OnClickUnlockButton(),
        });
        Properties.Add(new GUIControllerInfo { Name = "CancelButton", Visible = !isUnlocked, ClickEvent = _ => View.Close() });
        // Takes the place of the other two buttons if there is nothing left to unlock.
        Properties.Add(new GUIControllerInfo { Name = "OkButton", Visible = isUnlocked, ClickEvent = _ => View.Close() });
    }

    private void OnClickUnlockButton()
    {
        var (card, id) = (parentView.OwnerCard, View.AbilityType.Id);
        // Without this check, a repeated call would play the animation again.
        if (card.CardAbility.IsUnlockedCardAbility(id))
            return;
        // Sends the command only if the status was OK when the popup opened. The check below
        // expects the command to have taken effect when this call returns.
        if (View.UnlockStatus == CardAbilityUnlockStatus.OK)
            GameLogicComponent.ExecutePlayerCommand(new UnlockCardAbilityCommand { BaseCardId = card.Id, CardAbilityParamaterTypeId = id });
        // Checks the card itself, because the command may have been refused.
        if (!card.CardAbility.IsUnlockedCardAbility(id))
        {
            // Asks for the status again, because the one stored in the view dates from the opening
            // and would still say OK after a refused command.
            var reason = UIUtils.ConversionCardAbilityUnlockErrorType(card.CardAbility.CheckUnlockCardAbility(Player, id));
            new NotificationLabelUIAction(reason, UIUtils.WARNING_COLOR).Perform();
            return;
        }
        View.Close();
        SoundManager.PlayCommonSE(SEClips.CardAbilityUnlock);
        // The icon belongs to the parent screen, not to the popup, so it can still be animated
        // after the popup has been closed.
        iconComp.PlayAnimation();
    }
}

public class CardAbilityUnlockUIView : GUIPopupView
{
    private const string BASE_COLOR = "1D1C19";
    private const string SKILL_DIFF_COLOR = "A60404";

    public CardAbilityUnlockUIView()
    {
        WindowType = PopupWindowType.Large;
        TemplatePathList.Add(GUITemplatePaths.CARD_ABILITY_UNLOCK_DIALOG);
    }

    public CardAbilityUIView ParentView { get; set; } = null!;

    public CardAbilityParamaterType AbilityType { get; set; } = null!;

    /// <summary>The status when the popup was opened.</summary>
    public CardAbilityUnlockStatus UnlockStatus { get; set; }

    private bool IsUnlocked => UnlockStatus == CardAbilityUnlockStatus.Unlocked;

    /// <summary>Returns the ability's effect as text, such as "体力 +5%".</summary>
    public static string Describe(CardType cardType, CardAbilityParamaterType type)
        => $"{GetCardAbilityLogicTypeName(cardType, type)} {UIUtils.ToCardAbilityValueDisplayString(type)}";

    protected override void OnCreated()
    {
        base.OnCreated();
        var card = ParentView.OwnerCard;
        var ids = card.CardAbility.UnlockedCardAbilityIdList;
        // The ability is removed from the list first and then added for the second card only, so
        // the comparison is the same before and after the unlock. With abilities 3 and 7 learned,
        // ability 7 compares [3] with [3, 7], and ability 9 compares [3, 7] with [3, 7, 9].
        var (without, with) = (card.WithAbilities([.. ids.Where(id => id != AbilityType.Id)]), card.WithAbilities([.. ids.Where(id => id != AbilityType.Id), AbilityType.Id]));
        // Takes the level from the card without this ability, so that the texts start from the
        // same level whether or not it is already unlocked.
        var (level, stage) = (without.GetSkillLevel(), card.Type.EvolutionLevel());
        // Chooses between two blocks: a skill ability is explained by a text, any other by a pair
        // of values.
        var isSkill = AbilityType.LogicType == CardAbilityLogicType.UnitSkillLevelUp;
        UpdateProperties(
        [
            Text("DescriptionLabel", UIUtils.GetFlavor(AbilityType, level, stage, BASE_COLOR, null) + GetStatusLine()),
            Visible("SkillDiff", isSkill),
            Text("SkillDiffDescriptionLabel", isSkill ? UIUtils.GetSkillDiffFlavor(AbilityType, level, stage, card.Type.SkillId, SKILL_DIFF_COLOR, null) : ""),
            Visible("AbilityDiff", !isSkill),
            Visible("UnlockedLabel", IsUnlocked),
            Text("ParamNameLabel", GetCardAbilityLogicTypeName(card.Type, AbilityType)),
            Text("CardParamLabel", FormatAffectedValue(without)),
            Text("NextParamLabel", FormatAffectedValue(with)),
            Text("AbilityValueLabel", $"({UIUtils.ToCardAbilityValueDisplayString(AbilityType)})"),
        ]);
        CardAbilityIconComponent.Create(RootObject!.GetComponentInNamedChild<Grid>("CardAbilityIcon")!).Initialize(card, AbilityType, isCreateInSheet: true, null);
        new CardAbilityMaterialSubview(this, FastFindInChildrenCache("ContentsGrid"), AbilityType.UnlockMaterials, IsUnlocked).Create();
        // The icon and the material subview have added objects after the properties were set, so
        // the caches are renewed at the end.
        RefreshCaches();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // The parent screen may already be gone, for example if both are closed together. It is
        // shown again only if it is still created and its root object exists.
        if (ParentView.IsCreated && ParentView.RootObject.Exists())
            ParentView.ShowByPopupView();
    }

    /// <summary>
    /// Any logic type without a case of its own, such as UnitSkillLevelUp, is named as the skill
    /// level.
    /// </summary>
    private static string GetCardAbilityLogicTypeName(CardType cardType, CardAbilityParamaterType type) => type.LogicType switch
    {
        CardAbilityLogicType.UnitAbilityUp => cardType.AbilityDescriptionShort ?? "",
        CardAbilityLogicType.UnitMoveSpeedUp => "移動速度",
        CardAbilityLogicType.UnitHpUp => "体力",
        CardAbilityLogicType.UnitSubAbilityUp => cardType.SubAbilityDescriptionShort ?? "",
        CardAbilityLogicType.UnitWeakDamageUp => UIUtils.DesplayName(type.EnemyCategory) + "特攻",
        _ => "技のレベル",
    };

    /// <summary>
    /// Reads the one value that this ability changes, with the same generals' bonuses as the parent
    /// screen, so the numbers agree. For special attacks, a category without a rate counts as 100,
    /// which is shown as "1倍". Skill abilities give an empty text, since their block of values is
    /// hidden.
    /// </summary>
    private string FormatAffectedValue(Card card)
    {
        var (player, team) = (ParentView.GeneralPassivePlayer, ParentView.GeneralPassiveTeam);
        return AbilityType.LogicType switch
        {
            CardAbilityLogicType.UnitAbilityUp => UIUtils.ToAmount(card.AbilityValue(player, team)),
            CardAbilityLogicType.UnitMoveSpeedUp => card.Velocity(player, team).ToString(),
            CardAbilityLogicType.UnitHpUp => UIUtils.ToAmount(card.Hp(player, team)),
            CardAbilityLogicType.UnitSubAbilityUp => UIUtils.ToAmount(card.SubAbilityValue),
            CardAbilityLogicType.UnitWeakDamageUp => $"{CardAbility.GetSpecialAttackRate(card).GetValueOrDefault(AbilityType.EnemyCategory, 100) / 100:0.##}倍",
            _ => "",
        };
    }

    /// <summary>
    /// Each text brings its own line break, so an unlocked ability adds no blank line to the
    /// description.
    /// </summary>
    private string GetStatusLine() => UnlockStatus switch
    {
        CardAbilityUnlockStatus.Unlocked => "",
        CardAbilityUnlockStatus.OK => "\n" + UIStrings.Get("IS_CARD_ABILITY_UNLOCK", AbilityType.Name),
        _ => "\n[b20000]" + UIUtils.ConversionCardAbilityUnlockErrorType(UnlockStatus),
    };
}

/// <summary>Shows the materials that an ability costs, or has cost.</summary>
public class CardAbilityMaterialSubview(GUIViewNGUI view, SceneObject? contentObject, Dictionary<int, int> unlockMaterials, bool isUnlocked)
    : MaterialPagesSubview<CardAbilityMaterialType>(
        view, contentObject, unlockMaterials.Select(static need => KeyValuePair.Create(Master<CardAbilityMaterialType>.Get(need.Key), need.Value)))
{
    /// <summary>
    /// Counts the materials in the current player's item box; SetMaterial receives this count
    /// beside the needed one.
    /// </summary>
    protected override int CountOwned(CardAbilityMaterialType type)
        => Player.Instance!.ItemBox.GetItemCount(ItemBox.CategoryType.CardAbilityMaterial, type.Id);

    protected override void SetMaterial(SquareCardComponent square, CardAbilityMaterialType type, int have, int need) => square.SetCardAbilityMaterial(type, have, need);

    protected override void SetUpButton(VKUIButtonComponent button, CardAbilityMaterialType type)
    {
        // Applies to locked and unlocked abilities alike. Only the darkening below depends on the
        // unlock.
        button.MakeStatic();
        if (!isUnlocked)
            return;
        // Darkens the material, because the ability has already used it up.
        button.SceneObject.GetComponent<BoxCollider>()!.Enabled = false;
        var square = button.SceneObject.GetComponentInChildren<SquareCardComponent>()!;
        square.SetUIWidgetColor(UIUtils.DISABLED_COLOR, UIUtils.LABEL_WHITE_COLOR);
        square.SetLabelOutlineColor(UIUtils.LABEL_WHITE_OUTLINE_COLOR);
    }
}
