using Tovari.Engine;

namespace Tovari;

/// <summary>The view of a building. Registers one handler that is called when the building's stock changes.</summary>
public interface IStockView
{
    void SetValueChangeAction(Action<BaseResource> action);
}

/// <summary>
/// Shows a building and how full it is. The pictures of its stock are named "Stock_01_Gold" below half, 02 from half on, and 03 if full.
/// </summary>
public abstract class ResourceSpriteComponent : BaseBuildingSpriteComponent
{
    [TemplateField] private SpriteRenderer resourceSpriteRenderer;
    [TemplateField] private SpriteAtlas atlas;
    [TemplateField] private string stock = "";

    /// <summary>Marks a full building, so that the player notices it from a distance.</summary>
    [TemplateField] private ParticleEmitter? glitter;

    private int resourceLevel = -1;

    protected override void InitializeMaterials(MapElement mapElement)
    {
        base.InitializeMaterials(mapElement);
        // Outside battles, the view of a building that produces resources registers the handler.
        if (IsPeaceful && MapElementComponent is IStockView view)
            view.SetValueChangeAction(OnResourceChanged);
        else
            (mapElement as ResourceBuilding)?.AddUpdateResourceObservers(OnResourceChanged);
        UpdateStockPicture();
    }

    protected override void OnDestroyMapElementComponent()
    {
        (MapElement as ResourceBuilding)?.RemoveUpdateResourceObservers(OnResourceChanged);
        base.OnDestroyMapElementComponent();
    }

    private void OnResourceChanged(BaseResource changed) => UpdateStockPicture();

    private void UpdateStockPicture()
    {
        var level = GetResourceLevel();
        if (level == resourceLevel)
            return;
        resourceLevel = level;
        resourceSpriteRenderer.Sprite = atlas.Find($"Stock_{level + 1:00}_{stock}");
        if (glitter != null)
            glitter.Emitting = level == 2;
    }
}
