using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// The list of icons in an inventory window. Darkens disabled elements, and marks the selected ones. Taps are handled by the
/// <see cref="InventoryUIAction{T, U}"/>.
/// </summary>
public abstract partial class InventoryBoxSubview<T> : GUICameraScrollListSubview where T : class, ICardBoxElement
{
    /// <summary>Object name of all icons.</summary>
    public const string SUB_ELEMENT_NAME = "SquareCardScrollItem";
    public const string EMPTY_CARD_SPRITE_NAME = "card_remove";

    /// <summary>Number of icons that are filled per frame.</summary>
    protected const int CREATE_ELEMENT_STEP = 40;

    /// <summary>The neutral tint, which doesn't change the picture.</summary>
    private static readonly Color WHITE_COLOR = new(0.5f, 0.5f, 0.5f);
    private static readonly Color UNSELECTABLE_COLOR = new(0.28f, 0.28f, 0.28f);
    private static readonly Color DISPLAY_DISABLE_COLOR = new(0.36f, 0.36f, 0.36f);
    private static readonly Color LABEL_COLOR = new(0.29f, 0.21f, 0.28f);
    private static readonly Color LABEL_UNSELECTABLE_COLOR = new(0.56f, 0.48f, 0.5f);

    private readonly Dictionary<SceneObject, SquareCardComponent> squareCardComps = [];

    /// <summary>The icons that already show their elements.</summary>
    private readonly List<VKUIDelayLoadButtonComponent> cachedElements = [];

    /// <summary>The elements of the page. Empty until <see cref="UpdateElements"/> is called.</summary>
    private readonly HashSet<T> cachedICardBoxElements = [];

    private readonly Action createdCallback;
    private readonly IInventoryBoxUIView<T> inventoryBoxUIView;

    protected InventoryBoxSubview(InventoryBoxSettings settings)
        : base(settings.GUIWindowedView, settings.ScrollType, settings.IsReverse, settings.PrefabPath)
    {
        inventoryBoxUIView = settings.ParentInterface;
        InventoryBoxElements = [.. settings.GetInventoryBoxFilterElements()];
        (DefaultLabelFuncList, IsMultiSelect, createdCallback) = (settings.DefaultLabelFuncList, settings.IsMultiSelect, settings.CreatedCallback);
        (AllowEmpty, MaxSelectionAmount, Team) = (settings.AllowEmpty, settings.MaxSelectionAmount, settings.Team);
        State.MultiSelectionSet ??= [];
        IsUseLabelCaches = false;
        State.ItemsPerPage = State.ItemsPerPage < 1 ? InventoryBoxElements.Count : State.ItemsPerPage;
        State.DisplayRangeStart = Math.Max(0, State.DisplayRangeStart);
        if (State.DisplayRangeEnd <= State.DisplayRangeStart)
            State.DisplayRangeEnd = State.DisplayRangeStart + State.ItemsPerPage - 1;
    }

    /// <summary>Raised for each element whenever its icon is updated.</summary>
    public event Action<T>? OnUpdateElements;

    /// <summary>The elements of all pages. Null stands for the empty slot.</summary>
    public List<T?> InventoryBoxElements { get; }

    public Team? Team { get; }

    public bool AllowEmpty { get; }

    protected InventoryState<T> State => inventoryBoxUIView.InventoryState;

    protected List<Func<T, string>> DefaultLabelFuncList { get; }

    public T? GetCardBoxElementBy(int index) => index >= 0 && index < InventoryBoxElements.Count ? InventoryBoxElements[index] : null;

    /// <summary>Enables scrolling if the list is longer than its visible part, or divided into pages.</summary>
    public void UpdateIsActiveByCameraScroll() => StartRoutine(UpdateIsActiveByCameraScrollCoroutine());

    /// <summary>Updates all icons after a change of the selection or of what can be selected.</summary>
    public void UpdateElements()
    {
        refreshTime = Time.Now;
        cachedICardBoxElements.Clear();
        foreach (var square in cachedElements)
        {
            if (square.Index >= InventoryBoxElements.Count)
                continue;
            UpdateIcon(square);
            if (GetCardBoxElementBy(square.Index) is { } element)
                cachedICardBoxElements.Add(element);
        }
    }

    public virtual void Reorder(bool showDialog)
    {
    }

    public GUIViewInfo GetPagesInfo() => Text("PagesLabel", $"{State.DisplayRangeStart / State.ItemsPerPage + 1}/{GetPageCount()}");

    /// <summary>Returns the number of pages. An empty list has one page.</summary>
    public int GetPageCount() => Math.Max((InventoryBoxElements.Count + State.ItemsPerPage - 1) / State.ItemsPerPage, 1);

    /// <summary>Creates an icon for each element of the page, fills the icons in batches, and then calls <see cref="OnGenerated"/>.</summary>
    protected abstract IEnumerator GenerateElementsCoroutine();

    protected abstract IEnumerator UpdateIsActiveByCameraScrollCoroutine();

    protected virtual bool IsActiveNewRibbon(SceneObject obj, T elem) => elem is Card card && Player.IsCardNew(card);

    protected override void GenerateElements()
    {
        refreshTime = Time.Now;
        Reorder(showDialog: false);
        StartRoutine(GenerateElementsCoroutine());
    }

    /// <summary>Makes an icon show the element with the given index.</summary>
    protected void SetElement(SceneObject obj, int index)
    {
        var square = obj.GetComponent<VKUIDelayLoadButtonComponent>()!;
        (square.Index, square.touchSE) = (index, inventoryBoxUIView.TouchSE);
        cachedElements.Add(square);
        UpdateIcon(square);
    }

    protected void OnGenerated()
    {
        CheckVisible();
        createdCallback();
    }

    protected override void OnClear()
    {
        // Moves the marks away from the icons, which are destroyed now.
        multiSelectionLabels.ForEach(HideMark);
        base.OnClear();
        ClearCaches();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        OnUpdateElements = null;
        ClearCaches();
    }

    protected SquareCardComponent? GetSquareCardComponent(SceneObject obj)
    {
        if (!squareCardComps.TryGetValue(obj, out var square) && obj.GetComponentInChildren<SquareCardComponent>(includeInactive: true) is { } found)
            squareCardComps.Add(obj, square = found);
        return square;
    }

    private void ClearCaches()
    {
        squareCardComps.Clear();
        cachedElements.Clear();
        cachedICardBoxElements.Clear();
    }

    private void UpdateIcon(VKUIDelayLoadButtonComponent square)
    {
        // Ends the pressed state of the icon. Otherwise, its brighter colours would be stored as its normal ones.
        square.buttonColor?.SetState(VKUIButtonColor.State.Normal, instant: true);
        var element = GetCardBoxElementBy(square.Index);
        var (color, labelColor) = (WHITE_COLOR, LABEL_COLOR);
        if (element != null)
            CheckSelectedCardInfo(square.SceneObject, element, out color, out labelColor);
        SetCardBoxElement(square.SceneObject, element, labelFunc.FirstOrDefault());
        GetSquareCardComponent(square.SceneObject)?.SetUIWidgetColorForCardBox(color, labelColor);
        square.InitDelayLoadUIButtonColor();
        square.UpdateUIButtonColor(forceRefreshColor: true);
        // Darkened icons don't change their colour when they are pressed.
        square.buttonColor?.CanUpdateColor = color == WHITE_COLOR;
    }

    private void CheckSelectedCardInfo(SceneObject obj, T element, out Color color, out Color labelColor)
    {
        var level = inventoryBoxUIView.GetDisplayLevel(element);
        (color, labelColor) = level switch
        {
            CardBoxDisableLevel.Enabled => (WHITE_COLOR, LABEL_COLOR),
            CardBoxDisableLevel.DisplayDisabled => (DISPLAY_DISABLE_COLOR, LABEL_UNSELECTABLE_COLOR),
            _ => (UNSELECTABLE_COLOR, LABEL_UNSELECTABLE_COLOR),
        };
        GetSquareCardComponent(obj)?.SetTag(level == CardBoxDisableLevel.Disabled ? State.GetDisabledTag?.Invoke(element) : null);
        AddNumberGameObject(obj, element, ref color, ref labelColor);
    }

    private void SetCardBoxElement(SceneObject obj, T? element, Func<T, string>? label)
    {
        GetSquareCardComponent(obj)?.SetCardBoxElement(
            element,
            Team,
            element == null ? "" : label?.Invoke(element) ?? "",
            inventoryBoxUIView.IsCheckProtected,
            element != null && IsActiveNewRibbon(obj, element),
            EMPTY_CARD_SPRITE_NAME);
        if (element != null)
            OnUpdateElements?.Invoke(element);
    }

    /// <summary>The settings that a window passes to its list.</summary>
    public record InventoryBoxSettings
    {
        public required GUIWindowedView GUIWindowedView { get; init; }

        public required IInventoryBoxUIView<T> ParentInterface { get; init; }

        public required IEnumerable<T> Elements { get; init; }

        public required Action CreatedCallback { get; init; }

        public required string PrefabPath { get; init; }

        public bool AllowEmpty { get; init; }

        public bool IsMultiSelect { get; init; }

        public int MaxSelectionAmount { get; init; }

        public List<Func<T, string>> DefaultLabelFuncList { get; init; } = [];

        public Team? Team { get; init; }

        public ScrollType ScrollType { get; init; } = ScrollType.HORIZONTAL;

        public bool IsReverse { get; init; }

        public IEnumerable<T> GetInventoryBoxFilterElements()
            => ParentInterface.FilterFunc is { } filter ? Elements.Where(filter) : Elements;
    }
}
