using Tovari.Engine;

namespace Tovari;

/// <summary>
/// A building that shows how full it is. The pictures of its stock are named "stock_0" below half, "stock_1" from half on
/// and "stock_2" when it is full; one that wasn't drawn shows nothing.
/// </summary>
public abstract class ResourceSpriteComponent : BaseBuildingSpriteComponent
{
    [TemplateField]
    private SpriteRenderer resourceSpriteRenderer = null!;

    [TemplateField]
    private SpriteAtlas atlas = null!;

    [TemplateField]
    private string stock = "";

    private int resourceLevel = -1;
    private BaseResource? resource;

    protected override void InitializeMaterials(MapElement mapElement)
    {
        base.InitializeMaterials(mapElement);
        resource = (mapElement as ResourceBuilding)?.StoredResources.FirstOrDefault();
        resource?.AddValueChangeObserver(OnResourceChanged);
        ShowLevel();
    }

    protected override void OnDestroyMapElementComponent()
    {
        resource?.RemoveValueChangeObserver(OnResourceChanged);
        resource = null;
        base.OnDestroyMapElementComponent();
    }

    private void OnResourceChanged(BaseResource changed) => ShowLevel();

    private void ShowLevel()
    {
        var level = GetResourceLevel();
        if (level == resourceLevel)
            return;
        resourceLevel = level;
        resourceSpriteRenderer.Sprite = atlas.Find($"{stock}_{level}");
    }
}

public class ResourceStoreSpriteComponent : ResourceSpriteComponent;

public class GoldMineSpriteComponent : ResourceSpriteComponent;

public class WheatFieldSpriteComponent : ResourceSpriteComponent;

public class TovariFarmSpriteComponent : ResourceSpriteComponent;
