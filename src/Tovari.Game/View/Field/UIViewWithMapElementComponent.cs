using Tovari.Engine;

namespace Tovari;

/// <summary>A component that belongs to the view of one element and goes with it.</summary>
public abstract class UIViewWithMapElementComponent : DepthMapElementComponent
{
    protected IFieldSession gameLogicComponent = null!;

    public MapElementComponent? MapElementComponent { get; private set; }

    /// <summary>Null once the view is gone.</summary>
    public MapElement? MapElement => MapElementComponent?.MapElement;

    public virtual void Initialize(MapElementComponent mapElementComponent)
    {
        gameLogicComponent = mapElementComponent.FieldComponent!.GameLogicComponent;
        MapElementComponent = mapElementComponent;
        mapElementComponent.destroyComponentObservers += OnDestroyView;
    }

    /// <summary>Runs once, whichever of the two goes first. The view can still be asked.</summary>
    protected abstract void OnDestroyMapElementComponent();

    protected virtual void OnDestroyInternal()
    {
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        OnDestroyInternal();
        Leave();
    }

    private void OnDestroyView()
    {
        Leave();
        Scene.Destroy(this);
    }

    private void Leave()
    {
        if (MapElementComponent is not { } view)
            return;
        view.destroyComponentObservers -= OnDestroyView;
        OnDestroyMapElementComponent();
        MapElementComponent = null;
    }
}
