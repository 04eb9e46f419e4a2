/*
 * Draws one ability icon for lists, equipment slots and dialogs. Create places an icon in a grid,
 * Initialize binds it to a general, an ability and possibly a view for taps, and UpdateView
 * redraws it from that stored state. Each redraw hides the state widgets first and then shows
 * those for one case: no ability, unlocked, or locked. While an ability reloads, OnUpdate
 * refreshes the remaining time and redraws the icon when the time is over.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a general's ability as an icon, with its level and whether it is locked or reloading.</summary>
public class GeneralAbilityIconComponent : Component
{
    private const int NoSlot = General.ABILITY_UNEQUIP_SLOT_INDEX;

    [TemplateField] private Label levelLabel;
    [TemplateField] private Label costLabel;
    [TemplateField] private Label reloadLabel;

    /// <summary>Visible when the player selects a slot for an ability, on slots that can't be changed.</summary>
    [TemplateField] private Label fixedLabel;
    [TemplateField] private Label nameLabel;
    [TemplateField] private Label gainLabel;
    [TemplateField] private SpriteWidget mainIcon;
    [TemplateField] private SpriteWidget costIcon;
    [TemplateField] private SpriteWidget reloadBg;
    [TemplateField] private SpriteWidget lockIcon;
    [TemplateField] private SpriteWidget selectedSprite;

    /// <summary>The branch of troops that gets the bonus, or the kind of enemy against which the bonus works.</summary>
    [TemplateField] private SpriteWidget branchIcon;

    /// <summary>Visible for a slot without an ability.</summary>
    [TemplateField] private SpriteWidget blankSprite;

    /// <summary>Visible if no ability is selected.</summary>
    [TemplateField] private SpriteWidget voidSprite;
    [TemplateField] private SpriteWidget background;
    [TemplateField] private SpriteWidget fixedBg;

    private General general = null!;
    private object? view;
    private int slot = NoSlot;
    private bool isForceUnlocked;

    /// <summary>The ability while its reload time is displayed; otherwise null.</summary>
    private GeneralAbility? reloadingAbility;

    /// <summary>
    /// Null for an empty slot or when no ability is selected. The subview finds icons by this
    /// value, and the screen reads it from the selected icon.
    /// </summary>
    public GeneralAbilityType? AbilityType { get; set; }

    public static GeneralAbilityIconComponent Create(Grid grid)
    {
        var icon = SafeUIUtils.InstantiateWithAspectRatio(GUITemplatePaths.GENERAL_ABILITY_ICON, grid.Transform);
        icon.SetLayerRecursively(grid.SceneObject.Layer);
        grid.Reposition();
        return icon.GetComponent<GeneralAbilityIconComponent>()!;
    }

    /// <param name="isForceUnlocked">Whether to show the ability as unlocked even if it isn't yet.</param>
    /// <param name="view">The view that handles taps; null for an icon that can't be tapped.</param>
    /// <param name="slot">Index of the equipment slot; −1 for an icon elsewhere.</param>
    public void Initialize(General general, GeneralAbilityType? abilityType, bool isForceUnlocked = false, object? view = null, int slot = NoSlot)
    {
        (this.general, AbilityType, this.isForceUnlocked, this.view, this.slot) = (general, abilityType, isForceUnlocked, view, slot);
        // UpdateView leaves the selection frame alone, so a redraw keeps the selection and only a
        // new binding clears it here.
        SetUnSelected();
        UpdateView();
        var touches = SceneObject.GetComponent<VKUIDragPanelContentComponent>()!;
        // Each call with one of these views adds another handler, so an icon that reacts to taps
        // should be initialized once and changed through UpdateView afterwards. Without a view no
        // handler is added, and repeated calls are fine.
        if (view is GeneralAbilityUIView screen)
            touches.ClickEvent += _ => screen.SetSelectAbilityIcon(this);
        else if (view is GeneralAbilityEquipUIView dialog)
            touches.ClickEvent += _ => dialog.OnClickSlot(slot);
    }

    /// <summary>
    /// Swaps the ability but keeps the general, slot, view and tap handler, for example when a
    /// level-up replaces a type by its child or a slot's content changes.
    /// </summary>
    public void UpdateView(GeneralAbilityType? abilityType)
    {
        AbilityType = abilityType;
        UpdateView();
    }

    public void UpdateView()
    {
        // The name, the bonus and the selection frame are missing from this list on purpose of the
        // callers: ShowName, ShowBonus and SetSelected stay in effect across redraws.
        foreach (var widget in (ReadOnlySpan<Widget>)
            [levelLabel, costIcon, costLabel, reloadLabel, mainIcon, reloadBg, lockIcon, branchIcon, blankSprite, voidSprite, background, fixedLabel, fixedBg])
            widget.SceneObject.SetActive(false);
        // Undoes the locked or disabled colours of the previous state, because the unlocked case
        // sets no colours of its own.
        SetColor(UIUtils.ENABLED_COLOR, UIUtils.ENABLED_COLOR_2);
        // Must come before the cases below, since SetUnlocked sets the field again if the ability
        // is still reloading.
        reloadingAbility = null;
        nameLabel.Text = AbilityType?.Name ?? "";
        // An empty slot 0 gets the blank sprite, whereas an icon outside the slots, with slot −1,
        // gets the void sprite.
        if (AbilityType is not { } type)
            Show(slot == NoSlot ? voidSprite : blankSprite);
        else if (isForceUnlocked)
            SetUnlocked(type);
        else if (general.IsUnlockedAbility(type.Id))
            SetUnlocked(general.GetUnlockedAbility(type.Id));
        else
            SetLocked(type);
        // Comes last so that the disabled colours win over those of the ability's state. In other
        // views a fixed slot looks like the rest.
        if (view is not GeneralAbilityEquipUIView || general.CanEquipAbility(slot))
            return;
        Show(fixedLabel, fixedBg);
        SetDisableColor();
    }

    /// <summary>Shows the ability's name below the icon.</summary>
    public void ShowName() => nameLabel.SceneObject.SetActive(true);

    /// <summary>Shows the ability's bonus next to the icon.</summary>
    public void ShowBonus()
    {
        gainLabel.SceneObject.SetActive(true);
        gainLabel.Text = GeneralGrowthShowUIAction.Describe(AbilityType!);
    }

    public void SetSelected() => selectedSprite.SceneObject.SetActive(true);

    public void SetUnSelected() => selectedSprite.SceneObject.SetActive(false);

    protected override void OnUpdate()
    {
        // The redraw clears reloadingAbility once the ability is reloaded, so later updates do
        // nothing until another reload is displayed.
        if (reloadingAbility?.IsReloaded(TimeService.UtcNow) == true)
            UpdateView();
        else if (reloadingAbility != null)
            ShowReloadTime(reloadingAbility);
    }

    private static void Show(params ReadOnlySpan<Widget> widgets)
    {
        foreach (var widget in widgets)
            widget.SceneObject.SetActive(true);
    }

    private void SetLocked(GeneralAbilityType type)
    {
        Show(background, lockIcon);
        SetColor(UIUtils.LOCKED_COLOR, UIUtils.DISABLED_COLOR_2);
        SetTypeIcon(type);
    }

    private void SetUnlocked(GeneralAbility ability)
    {
        // A reloading ability still gets its level and icon from the overload below, which doesn't
        // touch colours, so the disabled colours set here remain.
        if (!ability.IsReloaded(TimeService.UtcNow))
        {
            Show(reloadLabel, reloadBg);
            ShowReloadTime(reloadingAbility = ability);
            SetDisableColor();
        }
        SetUnlocked(ability.Type);
    }

    /// <summary>
    /// Seconds are cut off, not rounded: 1 hour, 5 minutes and 59 seconds gives "01:05", and the
    /// last minute reads "00:00".
    /// </summary>
    private void ShowReloadTime(GeneralAbility ability) => reloadLabel.Text = (ability.ReloadedTime - TimeService.UtcNow).ToString(@"hh\:mm");

    private void SetUnlocked(GeneralAbilityType type)
    {
        Show(background, levelLabel);
        levelLabel.Text = type.Level.ToString();
        SetTypeIcon(type);
    }

    private void SetTypeIcon(GeneralAbilityType type)
    {
        Show(mainIcon);
        // Abilities that call a card skill take their icon and gauge cost from that skill, and the
        // cast below relies on this logic type. The others have no cost but may get a branch icon.
        if (type.LogicType != GeneralAbilityLogicType.CallCardSkill)
        {
            SetSubIcon(type.Paramaters);
            mainIcon.SpriteName = UIUtils.ToGeneralAbilityIconName(type.LogicType);
            return;
        }
        var skill = ((GeneralCallSkillParamaters)type.Paramaters!).GetSkillType();
        Show(costIcon, costLabel);
        mainIcon.SpriteName = UIUtils.ToGeneralAbilityIconName(skill.SkillLogicType);
        costLabel.Text = skill.CostByGauge.ToString();
    }

    private void SetSubIcon(GeneralAbilityParamaters? paramaters)
    {
        // Null parameters end up as a single null element, which OfType drops, so such an ability
        // gets no branch icon.
        var bonuses = paramaters is MultipleGeneralPassiveParamaters multiple ? multiple.Paramaters : [paramaters!];
        foreach (var bonus in bonuses.OfType<GeneralPassiveParamaters>())
        {
            // The branch takes precedence over the enemy category. There is one sprite for all
            // bonuses, so the last bonus with a sprite name determines it.
            var name = bonus.Branch != CardBranch.None ? UIUtils.ToBranchIconSpriteName(bonus.Branch) : UIUtils.ToEnemyCategoryIconSpriteName(bonus.EnemyCategory);
            if (string.IsNullOrEmpty(name))
                continue;
            Show(branchIcon);
            branchIcon.SpriteName = name;
        }
    }

    private void SetDisableColor() => SetColor(UIUtils.DISABLED_COLOR, UIUtils.DISABLED_COLOR_2);

    private void SetColor(Color iconColor, Color textColor)
    {
        foreach (var sprite in (ReadOnlySpan<SpriteWidget>)[background, mainIcon, costIcon, branchIcon])
            sprite.Color = iconColor;
        // Also colours the caption before the level.
        foreach (var label in levelLabel.SceneObject.GetComponentsInChildren<Label>(includeInactive: true))
            label.Color = textColor;
    }
}
