namespace Tovari;

/// <summary>The part of an inventory window that its list can access.</summary>
public interface IInventoryBoxUIView<T> where T : class, ICardBoxElement
{
    SEClips TouchSE { get; set; }

    bool IsCheckProtected { get; set; }

    Func<T, bool>? FilterFunc { get; set; }

    /// <summary>The captions below each element. If there are several, they alternate.</summary>
    List<Func<T, string>> DefaultLabelFuncList { get; }

    GUIWindowedView GUIWindowedView { get; }

    InventoryState<T> InventoryState { get; }

    CardBoxDisableLevel GetDisplayLevel(T? elem);
}

/// <summary>A window that lists cards or items as specified by an <see cref="InventoryState{T}"/>.</summary>
public abstract class InventoryBoxUIView<T> : GUIStackableView, IInventoryBoxUIView<T> where T : class, ICardBoxElement
{
    public enum SideMenuType
    {
        None,
        Combine,
        SellCard,
        Reinforcement,
        LimitBreak,
    }

    /// <summary>Raised when all icons of the page have been created and filled.</summary>
    public event Action CreatedSuviewObservers = DoNothing;

    public InventoryBoxSubview<T>? Subview { get; protected set; }

    public Action CloseCallback { get; set; } = DoNothing;

    public bool AllowEmpty { get; protected set; }

    public bool IsMultiSelect { get; protected set; }

    public int MaxSelectionAmount { get; protected set; }

    public Func<T, bool>? FilterFunc { get; set; }

    public List<Func<T, string>> DefaultLabelFuncList { get; } = [];

    /// <summary>Replaces <see cref="DefaultLabelFuncList"/> by a single caption.</summary>
    public Func<T, string> DefaultLabelFunc
    {
        set
        {
            DefaultLabelFuncList.Clear();
            DefaultLabelFuncList.Add(value);
        }
    }

    public Func<T?, CardBoxDisableLevel>? DisableCheckFunc { get; set; }

    public InventoryState<T> InventoryState { get; private set; } = new();

    public SEClips TouchSE { get; set; }

    public bool IsCheckProtected { get; set; }

    GUIWindowedView IInventoryBoxUIView<T>.GUIWindowedView => this;

    public virtual void SetState(InventoryState<T> stat, bool isMultiSelect)
        => (InventoryState, DisableCheckFunc, FilterFunc) = (stat, stat.DisableCheckFunc, stat.FilterFunc);

    public abstract void UpdateElementNumLabel();

    public virtual CardBoxDisableLevel GetDisplayLevel(T? elem)
        => IsCheckProtected && elem is Card card && card.IsCanNotConsumption(Player)
            ? CardBoxDisableLevel.Disabled
            : DisableCheckFunc?.Invoke(elem) ?? CardBoxDisableLevel.Enabled;

    /// <summary>Updates the list after a change of the selection or of what can be selected.</summary>
    public virtual void RefreshAll()
    {
        Subview!.UpdateElements();
        Subview.UpdateMultiSelectionLabels();
    }

    protected abstract void CreateSubview();

    protected virtual void OnCreatedInternal()
    {
    }

    protected void OnCreatedSubview() => CreatedSuviewObservers();

    /// <summary>
    /// Returns a placeholder for the number of pages, which isn't known until the list has been created. Hides it if the list isn't divided into
    /// pages.
    /// </summary>
    protected GUIViewInfo GetPagesPreInfo() => InventoryState.IsPaging ? Text("PagesLabel", "-/-") : Visible("Pages", false);

    protected override void OnCreated()
    {
        base.OnCreated();
        InventoryState.OnCreateUIView?.Invoke(this);
        CreateSubview();
        OnCreatedInternal();
        Subview!.UpdateIsActiveByCameraScroll();
    }

    protected override void OnReturn()
    {
        base.OnReturn();
        Subview!.TryCreate();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        CloseCallback();
    }
}
