using Tovari.Engine;

namespace Tovari;

/// <summary>A component that belongs to the view of an element and is destroyed together with it.</summary>
public abstract class UIViewWithMapElementComponent : DepthMapElementComponent
{
    protected IFieldSession gameLogicComponent = null!;

    public MapElementComponent? MapElementComponent { get; private set; }

    /// <summary>Null after the view was destroyed.</summary>
    public MapElement? MapElement => MapElementComponent?.MapElement;

    public virtual void Initialize(MapElementComponent mapElementComponent)
    {
        gameLogicComponent = mapElementComponent.FieldComponent!.GameLogicComponent;
        MapElementComponent = mapElementComponent;
        mapElementComponent.destroyComponentObservers += OnDestroyView;
    }

    /// <summary>
    /// Called once, when either the view or this component is destroyed. <see cref="MapElementComponent"/> is still set.
    /// </summary>
    protected abstract void OnDestroyMapElementComponent();

    /// <summary>Called when this component is destroyed. If the view was destroyed before, <see cref="MapElementComponent"/> is null.</summary>
    protected virtual void OnDestroyInternal()
    {
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        OnDestroyInternal();
        DetachFromView();
    }

    private void OnDestroyView()
    {
        DetachFromView();
        Scene.Destroy(this);
    }

    private void DetachFromView()
    {
        if (MapElementComponent is not { } view)
            return;
        view.destroyComponentObservers -= OnDestroyView;
        OnDestroyMapElementComponent();
        MapElementComponent = null;
    }
}
