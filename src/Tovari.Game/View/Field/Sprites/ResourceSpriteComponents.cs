using Tovari.Engine;

namespace Tovari;

/// <summary>
/// A building that shows how full it is: below half, from half on, and full. Its own picture is the full one; "name_0" and
/// "name_1" show it emptier, where they were drawn.
/// </summary>
public abstract class ResourceSpriteComponent : BaseBuildingSpriteComponent
{
    [TemplateField]
    protected SpriteAtlas atlas = null!;

    private Sprite? full;
    private int resourceLevel = -1;

    protected override void InitializeMaterials(MapElement mapElement)
    {
        base.InitializeMaterials(mapElement);
        // At home a producer's view watches the stock anyway, and hands on what it sees.
        if (IsPeaceful && MapElementComponent is ResourceProductionComponent production)
            production.SetValueChangeAction(OnResourceChanged);
        else
            (mapElement as ResourceBuilding)?.AddUpdateResourceObservers(OnResourceChanged);
        UpdateLevel();
    }

    protected override void OnDestroyMapElementComponent()
    {
        (MapElement as ResourceBuilding)?.RemoveUpdateResourceObservers(OnResourceChanged);
        base.OnDestroyMapElementComponent();
    }

    protected virtual void ShowLevel(int level)
    {
        full ??= buildingSpriteRenderer!.Sprite!;
        buildingSpriteRenderer!.Sprite = atlas.Find($"{full.Name}_{level}") ?? full;
    }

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
    private string stock = "";

    protected override void ShowLevel(int level)
    {
        base.ShowLevel(level);
        resourceSpriteRenderer.Sprite = atlas.Find($"{stock}_{level}");
    }
}

public class ResourceStoreSpriteComponent : StockSpriteComponent;

public class GoldMineSpriteComponent : StockSpriteComponent;

public class TovariFarmSpriteComponent : StockSpriteComponent;

/// <summary>The wheat grows with the stock.</summary>
public class WheatFieldSpriteComponent : ResourceSpriteComponent;
