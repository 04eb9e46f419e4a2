using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a category of enemies, and the factor for damage against it.</summary>
public class CardSpecialAttackIconComponent : Component
{
    [TemplateField] private SpriteWidget mainIcon;
    [TemplateField] private Label rateLabel;

    public static CardSpecialAttackIconComponent Create(Grid grid)
    {
        var icon = SafeUIUtils.InstantiateWithAspectRatio(GUITemplatePaths.CARD_SPECIAL_ATTACK_ICON, grid.Transform);
        icon.SetLayerRecursively(grid.SceneObject.Layer);
        return icon.GetComponent<CardSpecialAttackIconComponent>()!;
    }

    /// <summary>Replaces the icons in the grid.</summary>
    public static void FillGrid(Grid grid, Dictionary<AbilityEnemyCategory, float> rates)
    {
        foreach (var old in grid.Transform.Children.ToArray())
            Scene.DestroyNow(old.SceneObject);
        foreach (var (enemyCategory, rate) in rates)
            Create(grid).Initialize(enemyCategory, rate);
        grid.Reposition();
    }

    /// <param name="rate">The damage against the category, in percent of the normal damage.</param>
    public void Initialize(AbilityEnemyCategory enemyCategory, float rate)
    {
        mainIcon.SpriteName = UIUtils.ToEnemyCategoryIconSpriteNameForCardAbility(enemyCategory);
        rateLabel.Text = $"{rate / 100:0.##}倍";
    }
}
