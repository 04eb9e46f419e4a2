/*
 * Creates an icon for each equipment slot and shows the name and description of the first slot's
 * ability where the template has labels for them. Initialize builds the icons and must run before
 * UpdateIcons, which only swaps their abilities.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the abilities that a general takes into battle, with an icon per slot.</summary>
public class GeneralEquipmentAbilitiesComponent : Component
{
    private readonly Dictionary<int, GeneralAbilityIconComponent> iconComps = [];

    [TemplateField] private Grid grid;
    [TemplateField] private Label? nameLabel;
    [TemplateField] private Label? descriptionLabel;

    private General? general;

    /// <param name="view">The view that handles taps; null for icons that can't be tapped.</param>
    public void Initialize(General general, object? view)
    {
        this.general = general;
        iconComps.Clear();
        // Iterates over a copy, because destroying a child changes the collection.
        foreach (var child in grid.Transform.Children.ToArray())
            Scene.DestroyNow(child.SceneObject);
        foreach (var (slot, ability) in general.EquipmentAbilities)
        {
            var icon = GeneralAbilityIconComponent.Create(grid);
            icon.Initialize(general, ability?.Type, view: view, slot: slot);
            iconComps.Add(slot, icon);
        }
        ShowFirstAbility();
    }

    public void UpdateIcons()
    {
        // Expects the same slots as at Initialize; a new slot would have no icon and the lookup
        // would throw.
        foreach (var (slot, ability) in general!.EquipmentAbilities)
            iconComps[slot].UpdateView(ability?.Type);
        ShowFirstAbility();
    }

    private void ShowFirstAbility()
    {
        // If the first slot is empty, the texts are empty too, even if a later slot has an
        // ability.
        var first = general!.EquipmentAbilities.Values.FirstOrDefault()?.Type;
        nameLabel?.Text = first?.Name ?? "";
        descriptionLabel?.Text = first?.Description ?? "";
    }
}
