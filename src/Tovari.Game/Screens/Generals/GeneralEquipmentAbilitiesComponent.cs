using Tovari.Engine;

namespace Tovari;

/// <summary>What a general takes into battle, one square for each slot.</summary>
public class GeneralEquipmentAbilitiesComponent : Component
{
    private readonly Dictionary<int, GeneralAbilityIconComponent> iconComps = [];

    [TemplateField] private Grid grid;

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
    }

    public void UpdateIcons()
    {
        foreach (var (slot, ability) in general!.EquipmentAbilities)
            iconComps[slot].UpdateView(ability?.Type);
    }
}
