using Tovari.Engine;
using Velmora;

namespace Tovari;

/// <summary>Shows a material for an evolution, with the owned and the required amount.</summary>
public class EvolutionMaterialCharactorComponent : Component
{
    /// <summary>Covers the picture if the player has too little of the material.</summary>
    [TemplateField] private Widget mask;
    [TemplateField] private Label numLabel;
    [TemplateField] private SquareCardComponent squareCardComponent;

    public EvolutionMaterialType? MaterialType { get; private set; }

    public void Show(Card baseCard, EvolutionMaterialType materialType)
    {
        MaterialType = materialType;
        var need = baseCard.GetEvolutionMaterialTypes()[materialType];
        var have = Player.Instance!.ItemBox.GetItemCount(ItemBox.CategoryType.EvolutionMaterial, materialType.Id);
        mask.Enabled = have < need;
        squareCardComponent.SetEvolutionMaterial(materialType, "");
        var text = SquareCardComponent.ToCaption(have, need);
        numLabel.Text = have < need ? UIUtils.SetLabelColor(text, UIUtils.WARNING_COLOR_2) : text;
    }

    public void Hide() => SceneObject.SetActive(false);
}
