namespace Tovari;

/// <summary>What a list of elements asks of the window that it lies in.</summary>
public interface IInventoryBoxUIView<T> where T : class, ICardBoxElement
{
    SEClips TouchSE { get; set; }

    bool IsCheckProtected { get; set; }

    Func<T, bool>? FilterFunc { get; set; }

    /// <summary>What stands below each element; several take turns.</summary>
    List<Func<T, string>> DefaultLabelFuncList { get; }

    GUIWindowedView GUIWindowedView { get; }

    InventoryState<T> InventoryState { get; }

    CardBoxDisableLevel GetDisplayLevel(T? elem);
}

/// <summary>A window full of cards or items, as an <see cref="InventoryState{T}"/> wants them.</summary>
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

    /// <summary>Raised when all elements are there.</summary>
    public event Action CreatedSuviewObservers = Nothing;

    public InventoryBoxSubview<T>? Subview { get; protected set; }

    public Action CloseCallback { get; set; } = Nothing;

    public bool AllowEmpty { get; protected set; }

    public bool IsMultiSelect { get; protected set; }

    public int MaxSelectionAmount { get; protected set; }

    public Func<T, bool>? FilterFunc { get; set; }

    public List<Func<T, string>> DefaultLabelFuncList { get; } = [];

    /// <summary>The only text below each element.</summary>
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

    /// <summary>After the choice or what can be chosen has changed.</summary>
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

    /// <summary>Until the window knows how many elements fit, it can't count the pages.</summary>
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
