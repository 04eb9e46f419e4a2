/*
 * Draws the training screen: the general's status, the equipment slots, the ability list and the
 * details of the selected ability. The selection is an icon, from the list or from a slot, and the
 * selected ability is whatever that icon holds at the moment. Taps reach SetSelectAbilityIcon,
 * which redraws the details. Dialogs and commands end in UpdateView or PlayAbilityAnimation, which
 * bring the icons up to date before the details.
 */
using Tovari.Engine;

namespace Tovari;

public enum GeneralAbilityFilterMode
{
    All,
    Active,
    Passive,
}

/// <summary>
/// Tells PlayAbilityAnimation whether the given type is the one just learned or the level before
/// it.
/// </summary>
public enum GeneralAbilityEffectType
{
    UnLock,
    LevelUp,
}

public class GeneralAbilityUIView : GUIStackableView
{
    private GeneralAbilityIconComponent detailsAbilityIcon = null!;
    private GeneralAbilityIconComponent? selectedIconComp;
    private GeneralEquipmentAbilitiesComponent equipmentsComp = null!;

    public GeneralAbilityUIView()
    {
        WindowTitle = UIStrings.Get("GENERAL_TRAINING");
        TemplatePathList.Add(GUITemplatePaths.GENERAL_ABILITY_MENU);
    }

    public General General { get; set; } = null!;

    public GeneralAbilitySubview Subview { get; private set; } = null!;

    /// <summary>
    /// Derived from the icon, so it changes as soon as the icon's ability does. If the selected
    /// slot is emptied, this becomes null.
    /// </summary>
    public GeneralAbilityType? SelectedAbilityType => selectedIconComp.Exists() ? selectedIconComp.AbilityType : null;

    protected override bool IsEnableFooter => false;

    protected override bool IsEnableFooterGauges => false;

    private BaseResource BooksOfStrategy => Player.Resources.GeneralResource;

    /// <summary>Returns the next level of the ability, or the ability itself if no further level has been released.</summary>
    public static GeneralAbilityType GetNextType(GeneralAbilityType type) => HasNext(type) ? type.ChildType : type;

    /// <summary>
    /// The slots must be updated before the details: if the selected icon is a slot, its update can
    /// change SelectedAbilityType.
    /// </summary>
    public void UpdateView()
    {
        UpdateGeneralStatus();
        equipmentsComp.UpdateIcons();
        UpdateSelectedAbilityStatus();
    }

    public void SetSelectAbilityIcon(GeneralAbilityIconComponent? icon)
    {
        // The old icon is cleared before the new one is marked, so tapping the selected icon again
        // leaves it selected.
        if (selectedIconComp.Exists())
            selectedIconComp.SetUnSelected();
        selectedIconComp = icon;
        icon?.SetSelected();
        UpdateSelectedAbilityStatus();
    }

    /// <summary>
    /// Disables the button of the current filter and drops the selection, since the filter may have
    /// hidden the selected icon. Needs the subview and the details icon to exist.
    /// </summary>
    public void SetFilterMode(GeneralAbilityFilterMode mode)
    {
        UpdateProperties(
        [
            new GUIControllerInfo { Name = "FilterAllButton", Enabled = mode != GeneralAbilityFilterMode.All },
            new GUIControllerInfo { Name = "FilterActiveButton", Enabled = mode != GeneralAbilityFilterMode.Active },
            new GUIControllerInfo { Name = "FilterPassiveButton", Enabled = mode != GeneralAbilityFilterMode.Passive },
        ]);
        Subview.SetFilterMode(mode);
        SetSelectAbilityIcon(null);
    }

    /// <param name="abilityType">The ability that was unlocked or, after a level-up, its previous level.</param>
    public void PlayAbilityAnimation(GeneralAbilityEffectType effectType, GeneralAbilityType abilityType)
    {
        var isLevelUp = effectType == GeneralAbilityEffectType.LevelUp;
        var learned = isLevelUp ? abilityType.ChildType : abilityType;
        // The selected icon can be in the list or in an equipment slot.
        Subview.FindIconByAbilityType(abilityType)?.UpdateView(learned);
        // If level 3 becomes level 4 and the list icon is selected, the line above has already
        // switched it to level 4, so this is skipped. A selected slot icon still holds level 3 and
        // is switched here.
        if (selectedIconComp.Exists() && SelectedAbilityType == abilityType)
            selectedIconComp.UpdateView(learned);
        // Searches for the learned type, so it has to follow the update of the list icon.
        Subview.Focus(learned);
        UpdateView();
        SoundManager.PlayCommonSE(isLevelUp ? SEClips.GeneralAbilityLevelup : SEClips.GeneralAbilityGet);
        new GeneralGrowthShowUIAction(General, learned, isLevelUp ? abilityType : null).Perform();
    }

    public void PlayGeneralLevelUpAnimation()
    {
        SoundManager.PlayCommonSE(SEClips.GeneralLevelup);
        new GeneralGrowthShowUIAction(General).Perform();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        // The order matters: SetFilterMode uses the subview and, by clearing the selection,
        // redraws the details icon, while UpdateView needs initialized slots.
        detailsAbilityIcon = GeneralAbilityIconComponent.Create(RootObject!.GetComponentInNamedChild<Grid>("AbilityIconGrid")!);
        Subview = new GeneralAbilitySubview(this);
        Subview.Create();
        equipmentsComp = RootObject!.GetComponentInChildren<GeneralEquipmentAbilitiesComponent>()!;
        equipmentsComp.Initialize(General, this);
        SetFilterMode(GeneralAbilityFilterMode.All);
        UpdateView();
    }

    /// <summary>Updates the screen, because the player may return with more resources.</summary>
    protected override void OnReturn()
    {
        base.OnReturn();
        UpdateView();
    }

    /// <summary>
    /// A next level that hasn't been released counts as none, so the ability is then shown as being
    /// at its maximum.
    /// </summary>
    private static bool HasNext(GeneralAbilityType type) => type.HasChild && type.ChildType.GetIsReleased();

    private void UpdateGeneralStatus()
    {
        var (player, type) = (Player, General.Type);
        UpdateProperties(
        [
            Text("GeneralNameLabel", type.Name),
            Text("GeneralLevelLabel", General.Level.ToString()),
            Text("GeneralMaxLevelLabel", type.MaxLevel.ToString()),
            Text("GeneralHpLabel", UIUtils.ToAmount(General.MaxHp(player))),
            Text("SkillGaugeLabel", BattlePlayer.CalcDisplayMaxSkillPower(player, General).ToString()),
            Text("HqAbilityLabel", UIUtils.GetHqLongFlavor(General, player)),
            Picture("GeneralTexture", GeneralTextureManager.Instance.GetTextureDataSetCache(type).SquareTextureData),
            Visible("GeneralMaxLevelCaution", General.IsMaxLevel),
            new GUIControllerInfo { Name = "GeneralLevelUpButton", Visible = !General.IsMaxLevel, Enabled = BooksOfStrategy.CanAfford(General.LevelUpCost), CallDisableButtonEvent = true },
            GeneralPrice.GetInfo("GeneralLevelUpCostLabel", General.LevelUpCost),
            Text("ResourceLabel", UIUtils.ToAmount(BooksOfStrategy.Amount)),
        ]);
    }

    private void UpdateSelectedAbilityStatus()
    {
        var selected = SelectedAbilityType;
        // Passes no view, so this can run at each change without piling up tap handlers. Without a
        // selection the icon shows its void sprite.
        detailsAbilityIcon.Initialize(General, selected);
        UpdateProperties([Visible("AbilityInfo", selected != null), Visible("AbilityHint", selected == null)]);
        if (selected is not { } type)
            return;
        // The selected type may be a lower level than the one the general has, so an unlocked
        // child counts as well.
        var isUnlocked = General.IsUnlockedAbility(type.Id) || General.IsUnlockedChildrenAbility(type.Id);
        // Without a next level, next is the ability itself, which gives the labels below valid
        // values while the level-up button stays hidden.
        var (hasNext, next, isEquipped) = (HasNext(type), GetNextType(type), General.IsEquipmentAbility(type.Id));
        var (canUnlock, canUnlockNext) = (General.CanUnlockAbility(type.Id), hasNext && General.CanUnlockAbility(type.ChildId));
        // If generals have only one slot, and its ability is fixed, there is nothing to choose.
        var hasChoice = General.MAX_ABILITY_SLOT_COUNT > General.FIXED_ABILITY_SLOT_INDEX + 1;
        // Exactly one of five hints or buttons is visible. An unlocked ability shows the maximum
        // caution, the level-up button or the level required for it; a locked one shows the unlock
        // button or its required level. For example, unlocked with a released next level that the
        // general can't unlock yet gives the required level.
        UpdateProperties(
        [
            Text("AbilityNameLabel", type.Name),
            Text("AbilityDescriptionLabel", type.Description),
            Text("AbilityValueLabel", GeneralGrowthShowUIAction.Describe(type)),
            Visible("AbilityMaxLevelCaution", isUnlocked && !hasNext),
            new GUIControllerInfo
            {
                Name = "AbilityLevelUpButton", Visible = isUnlocked && canUnlockNext, Enabled = BooksOfStrategy.CanAfford(next.UnlockCost), CallDisableButtonEvent = true,
            },
            Text("AbilityCantLevelUpLabel", $"レベル{next.UnlockGeneralLevel}以上で強化可能", isUnlocked && hasNext && !canUnlockNext),
            GeneralPrice.GetInfo("AbilityLevelUpCostLabel", next.UnlockCost),
            new GUIControllerInfo
            {
                Name = "AbilityUnlockButton", Visible = canUnlock && !isUnlocked, Enabled = BooksOfStrategy.CanAfford(type.UnlockCost), CallDisableButtonEvent = true,
            },
            Text("AbilityCantUnlockLabel", $"レベル{type.UnlockGeneralLevel}以上で解放可能", !isUnlocked && !canUnlock),
            GeneralPrice.GetInfo("AbilityUnlockCostLabel", type.UnlockCost),
            new GUIControllerInfo { Name = "AbilityEquipButton", Visible = hasChoice && !isEquipped, Enabled = isUnlocked && type.IsEquipable },
            new GUIControllerInfo
            {
                Name = "AbilityUnEquipButton", Visible = hasChoice && isEquipped,
                Enabled = isEquipped && General.CanEquipAbility(General.GetEquipmentAbilitySlot(type.Id)),
            },
        ]);
    }
}
