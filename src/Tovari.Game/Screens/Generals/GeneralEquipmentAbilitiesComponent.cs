using Tovari.Engine;

namespace Tovari;

/// <summary>What a general takes into battle, one square for each slot, and what the first of it does.</summary>
public class GeneralEquipmentAbilitiesComponent : Component
{
    private readonly Dictionary<int, GeneralAbilityIconComponent> iconComps = [];

    [TemplateField] private Grid grid;
    [TemplateField] private Label? nameLabel;
    [TemplateField] private Label? descriptionLabel;

    private General? general;

    /// <param name="view">Hears of touches; null for a picture.</param>
    public void Initialize(General general, object? view)
    {
        this.general = general;
        iconComps.Clear();
        foreach (var child in grid.Transform.Children.ToArray())
            Scene.DestroyNow(child.SceneObject);
        foreach (var (slot, ability) in general.EquipmentAbilities)
        {
            var icon = GeneralAbilityIconComponent.Create(grid);
            icon.Initialize(general, ability?.Type, view: view, slot: slot);
            iconComps.Add(slot, icon);
        }
        Describe();
    }

    public void UpdateIcons()
    {
        foreach (var (slot, ability) in general!.EquipmentAbilities)
            iconComps[slot].UpdateView(ability?.Type);
        Describe();
    }

    private void Describe()
    {
        var first = general!.EquipmentAbilities.Values.FirstOrDefault()?.Type;
        nameLabel?.Text = first?.Name ?? "";
        descriptionLabel?.Text = first?.Description ?? "";
    }
}
