/*
 * Shows one building's card, unit values and start time in a window. The action assigns IBarrack
 * before creating the view; OnCreated then reads the start time, finds the sprite component and
 * calls UpdateView, which also runs when the action switches buildings and when the player returns
 * to the window. Builder methods turn the current state into view infos, which UpdateProperties
 * applies. The chosen time is held here until the action saves it, and the view releases its
 * pictures before loading others and when it is destroyed.
 */
using Tovari.Engine;

namespace Tovari;

public class BarrackUIView : GUIStackableView
{
    /// <summary>The usual text colour of the number of units.</summary>
    private static readonly Color TextColor = UIUtils.ColorCodeToColor("4a3548");

    private int attackStartTime;
    /// <summary>
    /// This and the background texture are held for the current card only. ReleasePictures must run
    /// before they are overwritten, or the old ones could no longer be released.
    /// </summary>
    private UnitTextureData? unitTextureData;
    private Texture? unitBackgroundTexture;
    /// <summary>
    /// Null until OnCreated has looked it up, hence the null-conditional calls.
    /// </summary>
    private UnitSpriteThumbnailComponent? unitSpriteComp;

    public BarrackUIView() => TemplatePathList.Add(GUITemplatePaths.BARRACK_DIALOG);

    /// <summary>
    /// Must be set before the window is created. Assigning another building to an open window
    /// changes nothing on the screen until UpdateView is called.
    /// </summary>
    public IBarrack? IBarrack { get; set; }

    /// <summary>
    /// Seconds from the start of a battle until the units appear. Saved when the window closes and before the player selects a card.
    /// </summary>
    public int AttackStartTime
    {
        get => attackStartTime;
        set
        {
            // Clamping makes the last step land exactly on a bound, and reaching the bound is what
            // ends the repetition while a time button is held.
            attackStartTime = Math.Clamp(value, Barrack.ATTACK_START_TIME_MINIMUM, Barrack.ATTACK_START_TIME_LIMIT);
            UpdateProperties([GetAttackStartTimeViewInfo()]);
        }
    }

    private Card? Card => IBarrack!.Card;

    /// <summary>
    /// Returns the window to its initial page with the branch description hidden, so the action
    /// resets its own two flags whenever this runs. The pictures must be loaded before
    /// GetUnitViewInfos, which reads their fields.
    /// </summary>
    public void UpdateView()
    {
        ReleasePictures();
        if (Card is { } guard)
        {
            unitTextureData = UnitTextureManager.Instance.GetUnitTextureData(guard.Type);
            unitBackgroundTexture = UIUtils.GetBackgroundTexture(guard.Type);
        }
        UpdateProperties(GetStatusGUIViewInfo(true));
        UpdateProperties(GetUnitViewInfos());
        // Clears the previous card's sprite first, so that a building without a card shows none.
        unitSpriteComp?.SetEmpty();
        if (Card is { } card)
            unitSpriteComp?.StartAnimation(card.Type);
    }

    /// <param name="isShowUnitPotential">Whether to show the values of a single unit instead of the card's strength and number of units.</param>
    public GUIViewInfo[] GetStatusGUIViewInfo(bool isShowUnitPotential)
    {
        var (card, player, page) = (Card, Player, isShowUnitPotential ? "2" : "1");
        // The sub-ability bar needs a card whose type describes such a value. On the other page
        // its title serves as the heading for the number of units, and the bar is hidden.
        var hasSubAbility = isShowUnitPotential && card != null && card.Type.HasSubAbilityValueDescription();
        return
        [
            Visible("UnitHpTitle", isShowUnitPotential),
            .. CreateBar("UnitHp", card?.Hp(player, null) ?? 0, card?.FinalMaxHp(player, null) ?? 0, isShowUnitPotential),
            Text("UnitAbilityTitle", card?.Type.AbilityValueDescription ?? "攻撃力", isShowUnitPotential),
            .. CreateBar("UnitAbility", card?.AbilityValue(player, null) ?? 0, card?.FinalMaxAbilityValue(player, null) ?? 0, isShowUnitPotential),
            Visible("UnitStrengthTitle", !isShowUnitPotential),
            .. CreateBar("UnitStrength", card?.Strength ?? 0, card?.FinalMaxStrength ?? 0, !isShowUnitPotential),
            new() { Name = "ChangeStatusLabelSprite", SpriteName = "button_card_detail_" + page },
            new() { Name = "UnitStatusTitleSprite", SpriteName = "card_detail_text_" + page },
            Text("UnitSubAbilityTitle", isShowUnitPotential ? card?.Type.SubAbilityValueDescription ?? "" : "出撃数"),
            .. CreateBar("UnitSubAbility", card?.SubAbilityValue ?? 0, card?.FinalMaxSubAbilityValue ?? 0, hasSubAbility),
            Visible("UnitCountLabel", !isShowUnitPotential),
            Visible("Line5", !isShowUnitPotential),
            Text("BranchDescriptionLabel", card == null ? "" : UIUtils.GetBranchDescription(card.Type.Branch)),
        ];
    }

    /// <summary>
    /// Switches the unit sprite off along with the window while a popup is open; ShowByPopupView
    /// switches it on again.
    /// </summary>
    public override void HideByPopupView()
    {
        base.HideByPopupView();
        unitSpriteComp?.SceneObject.SetActive(false);
    }

    public override void ShowByPopupView()
    {
        base.ShowByPopupView();
        unitSpriteComp?.SceneObject.SetActive(true);
    }

    protected override void OnCreated()
    {
        var barrack = IBarrack!;
        // The page label and the switch buttons rely on the building's index in this list. For a
        // missing building IndexOf gives -1, and the label would show page 0.
        if (!barrack.AllBarracks.Contains(barrack))
            throw new InvalidOperationException("missing");
        WindowTitle = NameUtils.GetElementDisplayName((MapElement)barrack);
        base.OnCreated();
        // Sets the field instead of the property, because UpdateView below writes the label
        // anyway.
        attackStartTime = barrack.AttackStartTime;
        // Includes inactive objects, so the sprite is found even if it is hidden at this moment.
        unitSpriteComp = RootObject!.GetComponentInChildren<UnitSpriteThumbnailComponent>(includeInactive: true);
        UpdateProperties(
        [
            Visible("TimeArea", barrack is Barrack),
            Visible("TrapStatusArea", barrack is not Barrack),
            Text("HelpLabel", UIStrings.Get(barrack is Barrack ? "BARRACK_DIALOG_HELP" : "TRAP_AMBUSH_DIALOG_HELP")),
        ]);
        // Comes after the sprite lookup, without which the card's animation would not start.
        UpdateView();
    }

    /// <summary>Updates the window, because the player may have selected another card.</summary>
    protected override void OnReturn()
    {
        base.OnReturn();
        UpdateView();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        ReleasePictures();
    }

    /// <summary>
    /// Resets both fields to null, so it can run again without releasing the same picture twice, as
    /// when the window is destroyed after an update without a card.
    /// </summary>
    private void ReleasePictures()
    {
        unitTextureData?.Destroy();
        if (unitBackgroundTexture != null)
            Resources2.Release(unitBackgroundTexture);
        (unitTextureData, unitBackgroundTexture) = (null, null);
    }

    /// <summary>
    /// The bar takes a share from 0 to 1: 30 of 120 gives 0.25. A maximum of 0, as without a card,
    /// gives an empty bar instead of a division by zero.
    /// </summary>
    private static GUIViewInfo[] CreateBar(string name, int value, int maximum, bool isVisible) =>
    [
        Text(name + "Label", UIUtils.ToAmount(value), isVisible),
        new() { Name = name + "Bar", Value = maximum > 0 ? (float)value / maximum : 0, Visible = isVisible },
    ];

    /// <summary>
    /// Without a card no units appear, so the label shows 0 seconds whatever time is stored.
    /// </summary>
    private GUIViewInfo GetAttackStartTimeViewInfo() => Text("AttackStartTimeLabel", Card == null
        ? "0秒後"
        : UIUtils.RemainingTime(TimeSpan.FromSeconds(attackStartTime)) + "後");

    private GUIInfo[] GetUnitViewInfos()
    {
        var (barrack, card) = (IBarrack!, Card);
        var all = barrack.AllBarracks.ToList();
        // Divides the card's total size by its number of units, rounding halves to the even
        // number: size 5 with 2 units gives 2.5 and shows 2, while size 7 gives 3.5 and shows 4.
        var unitSize = card == null ? 0 : (int)Math.Round((double)card.Size(Player, null) / card.Type.UnitTotalCount, MidpointRounding.ToEven);
        return
        [
            GetAttackStartTimeViewInfo(),
            Text("PageLabel", $"{all.IndexOf(barrack) + 1}/{all.Count}"),
            Text("TrapCapacityLabel", barrack.MaxSize.ToString()),
            // The range is in cells, but players see squares of 2 × 2 cells.
            Text("TrapRangeLabel", $"{barrack.TrapRange * 0.5f}マス"),
            Text("UnitSizeLabel", unitSize.ToString()),
            new GUIViewInfo
            {
                Name = "UnitCountLabel",
                Text = barrack.SummonCount + "体",
                Color = card != null && barrack.SummonCount < 1 ? UIUtils.LABEL_CRIMSON_COLOR : TextColor,
            },
            Text("UnitCapacityLabel", $"{barrack.TotalSize}/{barrack.MaxSize}"),
            new GUIViewInfo { Name = "UnitCapacityBar", Value = (float)barrack.TotalSize / barrack.MaxSize },
            Text("BattleTypeLabel", card == null ? "" : NameUtils.GetName(card.Type.Branch)),
            new GUIViewInfo { Name = "BattleTypeIcon", Visible = card != null, SpriteName = card == null ? null : UIUtils.ToBranchIconSpriteName(card.Type) },
            Picture("UnitTexture", unitTextureData, card != null),
            Picture("UnitBackground", unitBackgroundTexture, card != null),
            Visible("EmptySprites", card == null),
            Visible("UnitTile", card != null),
            Visible("BranchDescriptionSprites", false),
            Visible("DisplayBranchDescriptionButton", card != null),
            new GUIControllerInfo { Name = "TimeUpButton", Enabled = card != null },
            new GUIControllerInfo { Name = "TimeDownButton", Enabled = card != null },
        ];
    }
}
