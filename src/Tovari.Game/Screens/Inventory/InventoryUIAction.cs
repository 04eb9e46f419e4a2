/*
 * Connects an inventory window to the state that configures it. The constructor copies the state's
 * callbacks and passes the state on to the view. OnPerform then subscribes to the view's events
 * and creates it, and when the subviews have been created, the tap and hold handlers of the
 * derived class are bound to the elements.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Opens a window that lists cards or items, and handles taps on them.</summary>
public abstract class InventoryUIAction<T, U> : GUISharedViewAction<T> where T : InventoryBoxUIView<U>, new() where U : class, ICardBoxElement
{
    protected readonly Func<U?, bool>? selectCallback;
    protected readonly Action<List<U>>? toggleCallback;
    protected readonly Action<List<U>>? multiSelectCallback;

    protected InventoryUIAction(InventoryState<U> stat)
    {
        (selectCallback, toggleCallback, multiSelectCallback) = (stat.SelectCallback, stat.ToggleCallback, stat.MultiSelectCallback);
        View.SetState(stat, isMultiSelect: multiSelectCallback != null);
    }

    /// <summary>Whether the window closes when the player confirms his selection.</summary>
    public bool IsBackByOkButton { get; set; }

    public void SetDisableCheckFunc(Func<U?, CardBoxDisableLevel>? func) => View.DisableCheckFunc = func;

    protected abstract void OnClickCardBoxElement(VKUIElementComponent component);

    protected abstract void OnHoldCardBoxElement(VKUIElementComponent component);

    protected virtual void OnDestroyedUI()
    {
    }

    protected override void OnPerform(SceneObject? sender)
    {
        // Subscribed before Create, so that events raised while the window is being built reach
        // the handlers.
        View.CreatedSuviewObservers += OnCreatedElements;
        View.DestroyedObservers += OnDestroyedUI;
        View.Create();
    }

    private void OnCreatedElements()
    {
        UpdateProperties([new GUIControllerInfo
        {
            // Binds by name: a subview has to give its rows this same name, or taps and holds
            // don't reach the handlers.
            Name = InventoryBoxSubview<U>.SUB_ELEMENT_NAME,
            ClickEvent = OnClickCardBoxElement,
            HoldEvent = OnHoldCardBoxElement,
        }]);
        View.Subview!.InitializeUpdateComponent();
    }
}
