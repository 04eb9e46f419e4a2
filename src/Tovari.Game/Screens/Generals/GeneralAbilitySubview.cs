/*
 * Builds a horizontal list with an icon for each visible ability that has been released, and keeps
 * the icons in a list of its own for searching and filtering. The screen calls Create first, then
 * filters, finds or scrolls to icons, whose taps go back to it.
 */
namespace Tovari;

/// <summary>Lists a general's abilities, including those that he hasn't learned yet.</summary>
public class GeneralAbilitySubview : GUIGameCacheCameraScrollListSubview
{
    private readonly GeneralAbilityUIView abilityView;
    private readonly List<GeneralAbilityIconComponent> iconComps = [];

    public GeneralAbilitySubview(GeneralAbilityUIView view) : base(view, ScrollType.HORIZONTAL, false, GUITemplatePaths.GENERAL_ABILITY_SCROLL)
        => (abilityView, IsUseHideInactive) = (view, true);

    /// <summary>
    /// Compares with the type that the icon holds now. After a level-up, the old type finds the
    /// icon only until it has been updated.
    /// </summary>
    public GeneralAbilityIconComponent? FindIconByAbilityType(GeneralAbilityType type) => iconComps.Find(icon => icon.AbilityType == type);

    public void Focus(GeneralAbilityType type)
    {
        if (FindIconByAbilityType(type) is { } icon)
            ScrollToElement(icon.SceneObject);
    }

    public void SetFilterMode(GeneralAbilityFilterMode mode)
    {
        foreach (var icon in iconComps)
        {
            // Active shows the icons where isPassive is false, Passive those where it is true, and
            // All skips the comparison.
            var isPassive = icon.AbilityType!.Usage == GeneralAbilityUsage.Passive;
            icon.SceneObject.SetActive(mode == GeneralAbilityFilterMode.All || isPassive == (mode == GeneralAbilityFilterMode.Passive));
        }
        ResetPosition();
        SortPosition();
    }

    protected override void GenerateElements()
    {
        // Filtering comes before numbering, so unreleased abilities leave no gaps in the indexes.
        var now = TimeService.GetCurrentServerTime();
        foreach (var (index, type) in abilityView.General.VisibleAbilityTypes.FindAll(type => type.GetIsReleased(now)).Index())
            CreateGeneralElement(type, index);
    }

    protected override void OnClear()
    {
        base.OnClear();
        // Filtering and searching walk this list, so it must be emptied together with the
        // elements.
        iconComps.Clear();
    }

    private void CreateGeneralElement(GeneralAbilityType type, int index)
    {
        var item = CreateScrollElement(index, "GeneralAbility", SafeUIUtils.LoadTemplateWithAspectRatio(GUITemplatePaths.GENERAL_ABILITY_ICON));
        var icon = item.GetComponent<GeneralAbilityIconComponent>()!;
        icon.Initialize(abilityView.General, type, view: abilityView);
        icon.ShowName();
        AddChild(item, isExecuteSort: false);
        iconComps.Add(icon);
    }
}
