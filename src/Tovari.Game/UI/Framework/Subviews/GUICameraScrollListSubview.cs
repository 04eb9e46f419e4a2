using Tovari.Engine;

namespace Tovari;

/// <summary>A list of items in a table or grid. For speed, labels and sprites of items far outside the visible area can be disabled.</summary>
public abstract class GUICameraScrollListSubview(
    GUIWindowedView view, GUICameraScrollSubview.ScrollType type, bool isReverse, string templatePath)
    : GUICameraScrollSubview(view, type, templatePath)
{
    private readonly List<SceneObject> elements = [];

    /// <summary>
    /// Items far outside the visible area. Their labels and sprites can be disabled; <see cref="originalEnabledStates"/> stores whether they were
    /// enabled before.
    /// </summary>
    private readonly HashSet<SceneObject> farElements = [];
    private readonly Dictionary<Widget, bool> originalEnabledStates = [];

    private Layout? layout;

    public IReadOnlyList<SceneObject> ObjectList => elements;

    public Transform? ElementParent => layout.Exists() ? layout.Transform : null;

    /// <summary>Whether to disable the labels of items far outside the visible area.</summary>
    public bool IsUseLabelCaches { get; set; } = true;

    /// <summary>Whether to disable the sprites of items far outside the visible area.</summary>
    public bool IsUseSpriteCaches { get; protected set; }

    /// <summary>Whether inactive items take no space.</summary>
    public bool IsUseHideInactive { get; protected set; }

    /// <summary>Creates an item. The caller must add it to the list with <see cref="AddChild"/>.</summary>
    public SceneObject CreateScrollElement(int index, string name, Template template)
    {
        var item = Scene.Instantiate(template, ElementParent);
        item.Name = $"{name}_{index:D3}";
        if (item.GetComponent<VKUIDragPanelContentComponent>() is { } element)
            element.Index = index;
        item.SetLayerRecursively(0);
        return item;
    }

    public SceneObject AddChild(SceneObject child, bool isExecuteSort)
    {
        if (IsDestroyed)
            return child;
        if (isReverse)
        {
            child.Transform.SiblingIndex = 0;
            elements.Insert(0, child);
        }
        else
        {
            elements.Add(child);
        }
        View.AddCache(child);
        UpdateWidgets(child, false);
        if (isExecuteSort)
            SortPosition();
        return child;
    }

    public void RemoveChild(SceneObject child) => RemoveChild(elements.IndexOf(child));

    public void RemoveChild(int index)
    {
        if (index < 0 || index >= elements.Count)
            return;
        var child = elements[index];
        elements.RemoveAt(index);
        StopTracking(child);
        Scene.Destroy(child);
        SortPosition();
    }

    /// <summary>Arranges the items in their table or grid.</summary>
    public void SortPosition()
    {
        if (IsDestroyed || !layout.Exists())
            return;
        layout.SkipsInactive = IsUseHideInactive;
        layout.Reposition();
        if (FitSheetToRows())
            ResetPosition();
        SetDragTarget();
        CheckVisible();
    }

    /// <summary>Disables widgets of items far from the visible area, and restores those of all other items.</summary>
    public virtual void CheckVisible()
    {
        if (IsDestroyed)
            return;
        // No foreach, so that overrides of OnShowElement can add items to the list.
        for (var i = 0; i < elements.Count; i++)
        {
            if (elements[i].Exists())
                UpdateWidgets(elements[i], IsInScreen(elements[i]));
        }
    }

    /// <summary>
    /// Disables widgets in the given part of an item if the item is far outside the visible area. Needed after widgets were added or enabled there.
    /// </summary>
    public void RefreshCache(SceneObject parent)
    {
        for (var ancestor = parent.Transform; ancestor != null; ancestor = ancestor.Parent)
        {
            if (farElements.Contains(ancestor.SceneObject))
                DisableWidgets(parent);
        }
    }

    public void RefreshLabelCache(Label label) => RefreshCache(label.SceneObject);

    public void RefreshSpriteCache(SpriteWidget sprite) => RefreshCache(sprite.SceneObject);

    public void DestroyObjects()
    {
        foreach (var item in elements)
            Scene.Destroy(item);
        elements.Clear();
    }

    protected abstract void GenerateElements();

    protected virtual void OnHideElement(SceneObject item)
    {
    }

    protected virtual void OnShowElement(SceneObject item)
    {
    }

    /// <summary>Never called, so overrides have no effect.</summary>
    protected virtual void OnScrollEnd()
    {
    }

    protected override void OnScroll() => CheckVisible();

    protected override void OnClear()
    {
        DestroyObjects();
        originalEnabledStates.Clear();
        farElements.Clear();
    }

    protected override void OnCreate()
    {
        GenerateElements();
        DelayAction(OnCreateDelay);
    }

    protected override void OnInitialize()
        => layout = ContentObject!.GetComponentInChildren<TableLayout>(includeInactive: true) as Layout
            ?? ContentObject.GetComponentInChildren<Grid>(includeInactive: true)
            ?? throw new InvalidOperationException($"{ContentObject.Name} has no layout for its items. Add a TableLayout or a Grid to its template.");

    protected override void OnDestroy() => originalEnabledStates.Clear();

    protected override void OnShow() => CheckVisible();

    protected virtual void OnCreateDelay()
    {
        if (!View.RootObject.Exists())
            return;
        UpdateAnchors();
        ResetPosition();
        SortPosition();
    }

    /// <summary>
    /// Fits the sheet of paper behind a list with one column to its rows. An empty list gets the full sheet. Returns whether the height has changed.
    /// </summary>
    private bool FitSheetToRows()
    {
        if (layout is not Grid { Columns: 1 } rows)
            return false;
        // Space above the first row. The space below the last row has the same height.
        var margin = -rows.Transform.LocalPosition.Y - rows.CellHeight / 2;
        return WindowHole?.FitSheetToRows(elements.Count == 0 ? null : elements.Count * rows.CellHeight + 2 * margin) == true;
    }

    private IEnumerable<Widget> GetWidgetsDisabledWhenFar(SceneObject item)
        => item.GetComponentsInChildren<Widget>(includeInactive: true)
            .Where(widget => widget is Label ? IsUseLabelCaches : widget is SpriteWidget && IsUseSpriteCaches);

    private void UpdateWidgets(SceneObject item, bool isNear)
    {
        if (isNear && farElements.Remove(item))
        {
            foreach (var widget in GetWidgetsDisabledWhenFar(item))
            {
                if (originalEnabledStates.Remove(widget, out var wasEnabled))
                    widget.Enabled = wasEnabled;
            }
        }
        else if (!isNear && farElements.Add(item))
        {
            DisableWidgets(item);
        }

        if (isNear)
            OnShowElement(item);
        else
            OnHideElement(item);
    }

    private void DisableWidgets(SceneObject branch)
    {
        foreach (var widget in GetWidgetsDisabledWhenFar(branch))
        {
            // Skips a widget that an earlier call has disabled, because its stored state must not be overwritten.
            if (!originalEnabledStates.TryAdd(widget, widget.Enabled) && !widget.Enabled)
                continue;
            originalEnabledStates[widget] = widget.Enabled;
            widget.Enabled = false;
        }
    }

    private void StopTracking(SceneObject item)
    {
        farElements.Remove(item);
        foreach (var widget in GetWidgetsDisabledWhenFar(item))
            originalEnabledStates.Remove(widget);
    }
}

/// <summary>A list that scales with the screen like the main interface. While it exists, all other lists with their own camera do so, too.</summary>
public abstract class GUIResizeCameraScrollListSubview(
    GUIWindowedView view, GUICameraScrollSubview.ScrollType type, bool isReverse, string templatePath)
    : GUICameraScrollListSubview(view, type, isReverse, templatePath)
{
    /// <summary>Scaling of <see cref="GUICameraScrollSubview.VIEW_ROOT"/> before this list changed it; null if it hasn't.</summary>
    private (bool FitWidth, bool FitHeight, int Width, int Height)? originalScaling;

    protected override void OnCreate()
    {
        base.OnCreate();
        if (GameEnvironment.GetUITarget()?.GetComponent<InterfaceRoot>() is not { } mainRoot || VIEW_ROOT!.GetComponent<InterfaceRoot>() is not { } listRoot)
            return;
        // Stores the original values only the first time: when the list is created again, the root already has the copied ones.
        originalScaling ??= (listRoot.FitWidth, listRoot.FitHeight, listRoot.ManualWidth, listRoot.ManualHeight);
        SetScaling(listRoot, (mainRoot.FitWidth, mainRoot.FitHeight, mainRoot.ManualWidth, mainRoot.ManualHeight));
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (originalScaling is { } values && VIEW_ROOT?.GetComponent<InterfaceRoot>() is { } listRoot)
            SetScaling(listRoot, values);
        originalScaling = null;
    }

    private static void SetScaling(InterfaceRoot root, (bool FitWidth, bool FitHeight, int Width, int Height) values)
        => (root.FitWidth, root.FitHeight, root.ManualWidth, root.ManualHeight) = values;
}
