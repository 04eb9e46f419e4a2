using Tovari.Engine;

namespace Tovari;

/// <summary>An event with an element as its argument.</summary>
public class VKUIElementEvent
{
    private Action<VKUIElementComponent>? listeners;

    public void AddListener(Action<VKUIElementComponent> listener) => listeners += listener;

    public void RemoveListener(Action<VKUIElementComponent> listener) => listeners -= listener;

    public void RemoveAllListeners() => listeners = null;

    public void Invoke(VKUIElementComponent element) => listeners?.Invoke(element);

    internal VKUIElementEvent Copy() => new() { listeners = listeners };
}

/// <summary>A part of a view, with an index, a text and an enabled state.</summary>
public class VKUIElementComponent : UpdatableMonoBehaviour, ISortedGridItem
{
    private bool isEnabled = true;

    public VKUIElementEvent ElementDestroyEvent { get; private set; } = new();

    /// <summary>The handlers of <see cref="ElementDestroyEvent"/> that <see cref="CacheEvents"/> has saved; null if none are saved.</summary>
    public VKUIElementEvent? CacheElementDestroyEvent { get; private set; }

    /// <summary>A number that identifies the element, such as its position in a list or the id of its contents. Sorted grids sort by it.</summary>
    public virtual int Index { get; set; }

    /// <summary>A second number, such as the kind of a spell. Sorted grids can use it to sort elements with the same <see cref="Index"/>.</summary>
    public int SubIndex { get; set; }

    /// <summary>The view that has this element as its window frame; null for other elements.</summary>
    public GUIView? View { get; set; }

    public virtual string Text { get; set; } = "";

    /// <summary>Whether the player can use the element. <see cref="Component.Enabled"/>, in contrast, switches the component on and off.</summary>
    public virtual bool IsEnabled
    {
        get => isEnabled;
        set => isEnabled = value;
    }

    public bool Visible
    {
        get => SceneObject.ActiveSelf;
        set
        {
            if (value)
                Show();
            else
                Hide();
        }
    }

    public override void FastUpdate()
    {
    }

    public virtual void Show() => SceneObject.SetActive(true);

    public virtual void Hide() => SceneObject.SetActive(false);

    public virtual void Destroy() => Scene.Destroy(SceneObject);

    public virtual void ClearEvents() => ElementDestroyEvent.RemoveAllListeners();

    /// <summary>Saves the current handlers for <see cref="RevertCache"/>.</summary>
    public virtual void CacheEvents() => CacheElementDestroyEvent = ElementDestroyEvent.Copy();

    /// <summary>Restores the handlers that <see cref="CacheEvents"/> has saved, or removes all handlers if none are saved.</summary>
    public virtual void RevertCache()
    {
        ElementDestroyEvent = CacheElementDestroyEvent ?? new VKUIElementEvent();
        CacheElementDestroyEvent = null;
    }

    public void CacheAndClearEvents()
    {
        CacheEvents();
        ClearEvents();
    }

    protected override void OnCreate() => AwakeInternal();

    protected override void OnDestroy()
    {
        base.OnDestroy();
        OnDestroyInternal();
        ElementDestroyEvent.Invoke(this);
        ElementDestroyEvent.RemoveAllListeners();
    }

    protected virtual void AwakeInternal()
    {
    }

    protected virtual void OnDestroyInternal()
    {
    }
}
