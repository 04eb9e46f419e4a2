namespace Tovari;

/// <summary>Lists the passive abilities that a general has learned.</summary>
/// <param name="isTeamEdit">
/// Whether the list is part of the team editor. It then shows only abilities with <see cref="GeneralAbilityType.IsShowTeamEdit"/>, and no bonuses.
/// </param>
public class GeneralPassiveAbilitySubview(GUIWindowedView view, General general, string templatePath, bool isTeamEdit)
    : GUIGameCacheCameraScrollListSubview(view, ScrollType.HORIZONTAL, false, templatePath)
{
    protected override void GenerateElements()
    {
        var template = SafeUIUtils.LoadTemplateWithAspectRatio(GUITemplatePaths.GENERAL_ABILITY_ICON);
        var types = general.UnlockedAbilities.Values.Select(static ability => ability.Type)
            .Where(type => type.Usage == GeneralAbilityUsage.Passive && (!isTeamEdit || type.IsShowTeamEdit)).OrderBy(static type => type.SortOrder);
        foreach (var (index, type) in types.Index())
        {
            var item = CreateScrollElement(index, "GeneralPassiveAbility", template);
            var icon = item.GetComponent<GeneralAbilityIconComponent>()!;
            icon.Initialize(general, type);
            if (!isTeamEdit)
                icon.ShowBonus();
            AddChild(item, isExecuteSort: false);
        }
        ResetPosition();
        SortPosition();
    }
}
