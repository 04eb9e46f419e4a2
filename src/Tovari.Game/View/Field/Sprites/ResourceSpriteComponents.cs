using Tovari.Engine;

namespace Tovari;

/// <summary>A building that shows how full it is: below half, from half on, and full.</summary>
public abstract class ResourceSpriteComponent : BaseBuildingSpriteComponent
{
    private int resourceLevel = -1;

    protected override void InitializeMaterials(MapElement mapElement)
    {
        base.InitializeMaterials(mapElement);
        (mapElement as ResourceBuilding)?.AddUpdateResourceObservers(OnResourceChanged);
        UpdateLevel();
    }

    protected override void OnDestroyMapElementComponent()
    {
        (MapElement as ResourceBuilding)?.RemoveUpdateResourceObservers(OnResourceChanged);
        base.OnDestroyMapElementComponent();
    }

    protected abstract void ShowLevel(int level);

    private void OnResourceChanged(BaseResource changed) => UpdateLevel();

    private void UpdateLevel()
    {
        var level = GetResourceLevel();
        if (level == resourceLevel)
            return;
        resourceLevel = level;
        ShowLevel(level);
    }
}

/// <summary>The stock lies on the building. Its pictures are named "stock_level"; one that wasn't drawn shows nothing.</summary>
public abstract class StockSpriteComponent : ResourceSpriteComponent
{
    [TemplateField]
    private SpriteRenderer resourceSpriteRenderer = null!;

    [TemplateField]
    private SpriteAtlas atlas = null!;

    [TemplateField]
    private string stock = "";

    protected override void ShowLevel(int level) => resourceSpriteRenderer.Sprite = atlas.Find($"{stock}_{level}");
}

public class ResourceStoreSpriteComponent : StockSpriteComponent;

public class GoldMineSpriteComponent : StockSpriteComponent;

public class TovariFarmSpriteComponent : StockSpriteComponent;

/// <summary>The wheat grows with the stock. The picture of the building is ripe; "name_0" is sown and "name_1" half grown.</summary>
public class WheatFieldSpriteComponent : ResourceSpriteComponent
{
    [TemplateField]
    private SpriteAtlas atlas = null!;

    private Sprite? ripe;

    protected override void ShowLevel(int level)
    {
        ripe ??= buildingSpriteRenderer!.Sprite!;
        buildingSpriteRenderer!.Sprite = atlas.Find($"{ripe.Name}_{level}") ?? ripe;
    }
}
