using Tovari.Engine;

namespace Tovari;

/// <summary>Shows one kind of materials, with the price of a search or, if the kind is locked, the castle level that unlocks it.</summary>
public class SelectEvolutionMaterialTypeItemComponent : Component
{
    private const float VISIBLE_BONUS_SPRITE_RATE = 1;

    [TemplateField] private Label nameLabel;
    [TemplateField] private SceneObject needGoldObject;
    [TemplateField] private Label needGoldLabel;
    [TemplateField] private SceneObject needLevelObject;
    [TemplateField] private Label needLevelLabel;
    [TemplateField] private SpriteWidget bonusSprite;
    [TemplateField] private SpriteWidget[] materialSprites = [];

    public void SetEnableProperty(int price, SelectEvolutionMaterialTypeStatus status)
    {
        ShowPrice(price);
        SetProperties(status, isOpen: true);
    }

    /// <summary>Shows the price of a search. It is 0 if the last search was for this kind and some of its opponents are available.</summary>
    public void ShowPrice(int price) => needGoldLabel.Text = UIUtils.ToAmount(price);

    public void SetDisableProperty(int needLevel, SelectEvolutionMaterialTypeStatus status)
    {
        needLevelLabel.Text = "城レベル" + needLevel;
        SetProperties(status, isOpen: false);
    }

    private void SetProperties(SelectEvolutionMaterialTypeStatus status, bool isOpen)
    {
        needGoldObject.SetActive(isOpen);
        needLevelObject.SetActive(!isOpen);
        nameLabel.Text = EvolutionMaterialTypeExtension.GetName(status.Kind);
        var materials = Master<EvolutionMaterialType>.GetList().FindAll(type => type.MaterialKind == status.Kind);
        for (var i = 0; i < materialSprites.Length; i++)
        {
            materialSprites[i].SceneObject.SetActive(i < materials.Count);
            if (i < materials.Count)
                materialSprites[i].SpriteName = materials[i].GetSpriteName();
        }
        SetBonusProperty(status.Rate, status.BonusSpriteName);
    }

    private void SetBonusProperty(float bonusRate, string spriteName)
    {
        bonusSprite.SceneObject.SetActive(bonusRate > VISIBLE_BONUS_SPRITE_RATE);
        bonusSprite.SpriteName = spriteName;
        if (bonusSprite.Sprite == null && spriteName.Length > 0)
            LogService.LogWarning($"spriteName[{spriteName}]がatlasに存在しないためバナーが表示されません");
    }
}
