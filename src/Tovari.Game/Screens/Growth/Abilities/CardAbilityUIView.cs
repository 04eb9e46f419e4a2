/*
 * Runs the full screen that presents a card: its picture and skill, three tabs of values, and the
 * sheets with its abilities. OwnerCard and the two properties for the generals' bonuses must be
 * set before the view is created, because OnCreated reads them. OnCreated builds the sheet pages,
 * fills in the fixed card data once and then calls UpdateView, which redraws what depends on the
 * learned abilities. The open tab is remembered in a field and applied again when the screen comes
 * back. The page number and arrows follow the index that TurnSheet or the subview's
 * ViewUpdateEvent supplies.
 */
using Tovari.Engine;

namespace Tovari;

public class CardAbilityUIView : GUIFullScreenStackableView
{
    /// <summary>
    /// The tab to restore when the screen is shown again. It starts as PlatoonPotential, the enum's
    /// first value.
    /// </summary>
    private UnitInformationType currentType;
    /// <summary>
    /// Obtained in ShowCard and owned by this view, which destroys it in OnDestroyed.
    /// </summary>
    private UnitTextureData? picture;

    public CardAbilityUIView()
    {
        WindowTitle = "研鑽";
        TemplatePathList.Add(GUITemplatePaths.CARD_ABILITY_MENU);
    }

    public enum UnitInformationType
    {
        PlatoonPotential,
        UnitPotential,
        SkillPotential,
    }

    public Card OwnerCard { get; set; } = null!;

    public Player? GeneralPassivePlayer { get; set; }

    public Team? GeneralPassiveTeam { get; set; }

    public CardAbilitySheetScrollSubview Subview { get; private set; } = null!;

    protected override StackableWindowType WindowType => StackableWindowType.Normal;

    protected override bool IsEnableFooter => false;

    protected override bool IsEnableFooterGauges => false;

    /// <summary>
    /// Call this after the card's abilities have changed. It needs the Subview, so it can't run
    /// before OnCreated has built it.
    /// </summary>
    public void UpdateView()
    {
        UpdateStatus();
        Subview.UpdateVisible();
        UpdateSheetUI(Subview.LastUpdatedIndex);
    }

    /// <summary>Opens the tab with the given kind of values.</summary>
    public void ChangeStatusParamaters(UnitInformationType type)
    {
        currentType = type;
        // The three tabs exclude each other: the chosen panel is the only visible one, and its
        // button is the only disabled one, so an open tab can't be chosen again.
        Show("PlatoonStatus", UnitInformationType.PlatoonPotential);
        Show("ParamaterGrid", UnitInformationType.UnitPotential);
        Show("SkillStatus", UnitInformationType.SkillPotential);
        Enable("PlatoonStatusButton", UnitInformationType.PlatoonPotential);
        Enable("UnitStatusButton", UnitInformationType.UnitPotential);
        Enable("SkillStatusButton", UnitInformationType.SkillPotential);

        void Show(string name, UnitInformationType tab) => UpdateProperty(Visible(name, type == tab));
        void Enable(string name, UnitInformationType tab) => UpdateProperty(new GUIControllerInfo { Name = name, Enabled = type != tab });
    }

    /// <param name="showSheetIndex">Index of the sheet, from 0.</param>
    public void UpdateSheetUI(int showSheetIndex)
    {
        // Index 0 of three sheets gives "1/3" with only the right arrow. With a single sheet, both
        // arrows and the number are hidden.
        var (number, count) = (showSheetIndex + 1, OwnerCard.CardAbility.SheetCount);
        UpdateProperties(
        [
            Visible("LeftArrowButton", number > 1),
            Visible("RightArrowButton", number < count),
            Visible("SheetNum", count > 1),
            Text("SheetNumLabel", $"{number}/{count}"),
        ]);
    }

    public void TurnSheet(int indexDiff)
    {
        // Clamping keeps the index valid at both ends: a step of −1 on the first sheet stays at 0,
        // and a step of 1 on the last sheet stays there.
        var index = Math.Clamp(Subview.LastUpdatedIndex + indexDiff, 0, OwnerCard.CardAbility.SheetCount - 1);
        Subview.ForceCenter(index, indexDiff);
        // Updates the number and arrows at once with the target index, without waiting for the
        // subview's event.
        UpdateSheetUI(index);
    }

    /// <summary>
    /// The unlock popup calls this when it is destroyed. The remembered tab is applied after the
    /// base call, so that the player finds the same tab as before.
    /// </summary>
    public override void ShowByPopupView()
    {
        base.ShowByPopupView();
        ChangeStatusParamaters(currentType);
    }

    protected override void OnReturn()
    {
        base.OnReturn();
        ChangeStatusParamaters(currentType);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        // CurrentSheet counts from 1, while the subview and UpdateSheetUI count from 0.
        var sheet = OwnerCard.CardAbility.CurrentSheet - 1;
        Subview = new CardAbilitySheetScrollSubview(this, FastFindInChildrenCache("AbilitySheetGrid"));
        Subview.Create();
        // The new sheet pages have changed the objects below this view, so the caches are renewed
        // before properties are updated.
        RefreshCaches();
        ShowCard();
        UpdateView();
        Subview.ViewUpdateEvent += UpdateSheetUI;
        // Replaces the index that UpdateView has just taken from the subview. ShowSheet scrolls a
        // frame later at the earliest, so until then the subview's index needn't be the sheet
        // about to be shown.
        UpdateSheetUI(sheet);
        Subview.ShowSheet(sheet);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // The picture is still null if the view is destroyed before ShowCard has run.
        picture?.Destroy();
    }

    private void ShowCard()
    {
        var (type, skill) = (OwnerCard.Type, OwnerCard.Type.SkillType());
        // Also false if the card has no skill, because the pattern doesn't match null. The icon
        // lookup below depends on this when it treats the skill as present.
        var hasCost = skill is { Cost: not 0 };
        picture = UnitTextureManager.Instance.GetUnitTextureData(type);
        UpdateProperties(
        [
            Text("CardNameLabel", type.NameShort ?? ""),
            Text("CardNickNameLabel", type.NickName ?? ""),
            Text("SkillNameLabel", skill?.Name ?? ""),
            Text("SkillPointLabel", skill?.GetCostString(), hasCost),
            Picture("SkillPointIcon", hasCost ? UIUtils.GetSkillPointIconSpriteName(skill!) : null, hasCost),
            Picture("CardPictureTex", picture),
            new GUIViewInfo { Name = "CardFrame", SpriteName = type.CardFrameName(), Color = Color.Neutral * UIUtils.GetFrameTint(type), MakePixelPerfect = false },
        ]);
    }

    /// <summary>Shows the values of the card, with the amounts that its abilities add.</summary>
    private void UpdateStatus()
    {
        var (card, player, team) = (OwnerCard, GeneralPassivePlayer, GeneralPassiveTeam);
        var type = card.Type;
        // The same card without abilities. Subtracting the bonuses from the rounded values would be inexact.
        var plain = card.WithAbilities([]);
        // Every value that abilities can raise is passed as a pair, plain first. The values with a
        // bar also pass the final maximum as the full length; the speed has no bar.
        UpdateProperties(
        [
            Text("UnitLevelLabel", card.Level.ToString()),
            Text("UnitMaxLevelLabel", "/" + card.CurrentMaxLevel),
            .. CreateBars("UnitHp", plain.Hp(player, team), card.Hp(player, team), card.FinalMaxHp(player, team)),
            Text("UnitAbilityTitle", type.AbilityValueDescription ?? ""),
            .. CreateBars("UnitAbility", plain.AbilityValue(player, team), card.AbilityValue(player, team), card.FinalMaxAbilityValue(player, team)),
            Visible("UnitSubAbilityLine", type.HasSubAbilityValueDescription()),
            Text("UnitSubAbilityTitle", type.SubAbilityValueDescription ?? ""),
            .. CreateBars("UnitSubAbility", plain.SubAbilityValue, card.SubAbilityValue, card.FinalMaxSubAbilityValue),
            .. CreateValueTexts("UnitSpeed", plain.Velocity(player, team), card.Velocity(player, team)),
            Text("UnitTargetLabel", type.FavoriteDescription ?? ""),
            Text("UnitBranchLabel", NameUtils.GetName(type.Branch)),
            Picture("UnitBranchIcon", UIUtils.ToBranchIconSpriteName(type.Branch)),
            Text("UnitCountLabel", type.UnitTotalCount.ToString()),
            Text("UnitRangeLabel", type.RoleDescription ?? ""),
            Text("SkillFlavor", GetSkillText(card)),
        ]);
        UpdateSpecialAttackIconView();
    }

    /// <summary>
    /// The second label shows the difference only if the value is higher: 525 against 500 is an
    /// increase of 25, while equal values leave it empty.
    /// </summary>
    private static GUIViewInfo[] CreateValueTexts(string name, int baseValue, int value) =>
        [Text(name + "Label", UIUtils.ToAmount(baseValue)), Text(name + "UpValueLabel", value > baseValue ? "+" + UIUtils.ToAmount(value - baseValue) : "")];

    /// <summary>Returns a value with two bars. The front one shows the value without abilities.</summary>
    private static GUIViewInfo[] CreateBars(string name, int baseValue, int value, int maximum) =>
    [
        .. CreateValueTexts(name, baseValue, value),
        new() { Name = name + "Bar", Value = ToRate(value, maximum) },
        new() { Name = name.Replace("Unit", "UnitDefault") + "Bar", Value = ToRate(baseValue, maximum) },
    ];

    /// <summary>
    /// Limits the rate to the range from 0 to 1, so a value above the maximum still gives just a
    /// full bar. A maximum of 0 or less gives 0.
    /// </summary>
    private static float ToRate(int value, int maximum) => maximum > 0 ? Math.Clamp((float)value / maximum, 0, 1) : 0;

    /// <summary>Returns the description of the skill, with the amounts that the card's abilities add to its values.</summary>
    private static string GetSkillText(Card card) => card.Type.SkillType() is not { } skill ? "" : UIUtils.GetCardAbilitySkillDiffFlavor(
        "", int.Parse(card.Type.Symbol!), card.Level, card.Type.EvolutionLevel(),
        card.CardAbility.GetParameterValue(CardAbilityLogicType.UnitSkillLevelUp, AbilityEnemyCategory.None), null, null, skill);

    private void UpdateSpecialAttackIconView()
    {
        var rates = CardAbility.GetSpecialAttackRate(OwnerCard);
        // The search includes inactive objects, so the grid is found even while it is hidden.
        CardSpecialAttackIconComponent.FillGrid(RootObject!.GetComponentInNamedChild<Grid>("SpecialAttackGrid", includeInactive: true)!, rates);
        RefreshCaches();
        UpdateProperty(Visible("SpecialAttackLabel", rates.Count == 0));
    }
}
