using Tovari.Engine;

namespace Tovari;

/// <summary>
/// A long list with one row for each record. The list opens quickly, because a row is only created when it comes near the visible area. Until then,
/// an empty placeholder fills its space.
/// </summary>
public abstract class GUIRecordListSubview<T>(GUIWindowedView view, string templatePath)
    : GUIGameCacheCameraScrollListSubview(view, ScrollType.VERTICAL, isReverse: true, templatePath) where T : class
{
    private const int MaxCreatedRows = 60;

    private readonly Dictionary<string, Template> templates = [];

    /// <summary>Whether the list was created before. If it is created again, it keeps its scroll position.</summary>
    private bool wasCreatedBefore;

    /// <summary>
    /// The placeholders in or near the visible area. <see cref="CheckVisible"/> fills <see cref="nextVisiblePlaceholders"/> and then swaps the two
    /// lists.
    /// </summary>
    private List<RecordPlaceholderComponent> visiblePlaceholders = [];
    private List<RecordPlaceholderComponent> nextVisiblePlaceholders = [];

    /// <summary>
    /// Placeholders with a row. If there are more than <see cref="MaxCreatedRows"/>, old rows far from the visible area are destroyed to save memory.
    /// </summary>
    private readonly Queue<RecordPlaceholderComponent> placeholdersWithRows = [];

    private Grid Grid => ElementParent!.SceneObject.GetComponent<Grid>()!;

    /// <summary>Returns the records from top to bottom.</summary>
    protected abstract IEnumerable<T> GetRecords();

    protected abstract long GetId(T record);

    protected abstract string GetRowTemplatePath(T record);

    protected abstract void FillRow(SceneObject row, T record);

    /// <summary>Called for each row in or near the visible area, not only when it appears, but also whenever the list scrolls.</summary>
    protected virtual void OnRowShown(T record)
    {
    }

    /// <summary>Adds a record at the top. If the player has scrolled down, the visible rows stay in place.</summary>
    public void AddOnTop(T record) => UpdateElements(() =>
    {
        AddPlaceholder(record);
        SortPosition();
        var cameraTransform = ViewCamera!.Transform;
        // The camera starts at 0 and moves down. If it is at the start of the list, it stays there and shows the new row.
        if (cameraTransform.LocalPosition.Y > -Grid.CellHeight / 2)
            return;
        cameraTransform.LocalPosition = cameraTransform.LocalPosition with { Y = cameraTransform.LocalPosition.Y - Grid.CellHeight };
        CheckVisible();
    });

    /// <summary>Returns the row of a record, or null if the row doesn't exist at the moment.</summary>
    public TRow? FindRow<TRow>(long id) where TRow : Component => FindScrollItemComponent<RecordPlaceholderComponent>(id)?.Row?.GetComponent<TRow>();

    public IEnumerable<TRow> GetCreatedRows<TRow>() where TRow : Component
        => ObjectList.Select(static placeholder => placeholder.GetComponent<RecordPlaceholderComponent>()?.Row?.GetComponent<TRow>()).OfType<TRow>();

    /// <summary>Scrolls to a row, and creates the rows that become visible.</summary>
    /// <param name="index">Index of the row; negative for the start of the list.</param>
    protected void ScrollToRow(int index)
    {
        ResetPosition();
        if (index >= 0 && index < ObjectList.Count)
        {
            SetFocus(ObjectList[index]);
            ViewCamera!.MoveInsideEdges();
        }
        CheckVisible();
    }

    protected sealed override void GenerateElements()
    {
        // Labels needn't be disabled one by one, because rows are deactivated as a whole.
        IsUseLabelCaches = false;
        foreach (var record in GetRecords().Reverse())
            AddPlaceholder(record);
        // Not only in OnCreateDelay. Otherwise, an empty sheet would flash up if the records arrive from the server after the window has opened.
        SortPosition();
    }

    /// <summary>Keeps the scroll position when the list is created again.</summary>
    protected override void OnCreateDelay()
    {
        var cameraPosition = ViewCamera!.Transform.LocalPosition;
        base.OnCreateDelay();
        if (wasCreatedBefore)
        {
            ViewCamera.Transform.LocalPosition = cameraPosition;
            ViewCamera.MoveInsideEdges();
            CheckVisible();
        }
        wasCreatedBefore = true;
    }

    /// <summary>
    /// Shows the rows in or near the visible area and hides the others. All placeholders have the same height, so the positions of the rows can be
    /// calculated.
    /// </summary>
    public override void CheckVisible()
    {
        if (IsDestroyed || !ViewCamera.Exists())
            return;
        var (first, end) = FindRowsNearVisibleArea();
        for (var i = first; i < end; i++)
            nextVisiblePlaceholders.Add(ObjectList[i].GetComponent<RecordPlaceholderComponent>()!);
        foreach (var placeholder in visiblePlaceholders)
        {
            if (placeholder.Exists() && !nextVisiblePlaceholders.Contains(placeholder))
                placeholder.HideRow();
        }
        (visiblePlaceholders, nextVisiblePlaceholders) = (nextVisiblePlaceholders, visiblePlaceholders);
        nextVisiblePlaceholders.Clear();
        foreach (var placeholder in visiblePlaceholders)
        {
            if (placeholder.Row == null)
                placeholdersWithRows.Enqueue(placeholder);
            placeholder.ShowRow();
        }
        DestroyOldRows();
    }

    private void DestroyOldRows()
    {
        for (var i = placeholdersWithRows.Count; i > MaxCreatedRows; i--)
        {
            var oldest = placeholdersWithRows.Dequeue();
            if (visiblePlaceholders.Contains(oldest))
                placeholdersWithRows.Enqueue(oldest);
            else if (oldest.Exists())
                oldest.DestroyRow();
        }
    }

    /// <summary>Returns the index of the first row in or near the visible area, and the index after the last one.</summary>
    private (int First, int End) FindRowsNearVisibleArea()
    {
        if (ObjectList.Count == 0)
            return (0, 0);
        var (firstRowY, (min, max)) = (GetPlaceholderY(0), ViewCamera!.View);
        var (halfHeight, margin) = (Grid.CellHeight / 2, (max.Y - min.Y) * VIEW_MARGIN);
        var last = ObjectList.Count - 1;
        // The grid hasn't arranged the placeholders yet, so all of them are in the same place.
        if (last > 0 && GetPlaceholderY(last) >= firstRowY)
            return (0, 0);
        var first = (int)MathF.Ceiling((firstRowY - halfHeight - max.Y - margin) / Grid.CellHeight);
        var end = (int)MathF.Floor((firstRowY + halfHeight - min.Y + margin) / Grid.CellHeight) + 1;
        return (Math.Clamp(first, 0, last + 1), Math.Clamp(end, 0, last + 1));
    }

    private float GetPlaceholderY(int index) => ViewCamera!.Transform.WorldToLocalPoint(ObjectList[index].Transform.Position).Y;

    private void AddPlaceholder(T record)
    {
        var item = new SceneObject($"Place_{GetId(record)}", ElementParent);
        item.AddComponent<Widget>().Size = new(Grid.CellWidth, Grid.CellHeight);
        var placeholder = item.AddComponent<RecordPlaceholderComponent>();
        (placeholder.Id, placeholder.RowFactory, placeholder.OnRowShown) = (GetId(record), () => CreateRow(item, record), () => OnRowShown(record));
        AddChild(item, false);
    }

    private SceneObject CreateRow(SceneObject placeholder, T record)
    {
        var path = GetRowTemplatePath(record);
        if (!templates.TryGetValue(path, out var template))
            templates.Add(path, template = SafeUIUtils.LoadTemplateWithAspectRatio(path));
        var row = Scene.Instantiate(template, placeholder.Transform);
        FillRow(row, record);
        row.SetLayerRecursively(placeholder.Layer);
        return row;
    }
}

/// <summary>The placeholder for a record in a long list.</summary>
public class RecordPlaceholderComponent : GameCacheScrollItemComponent
{
    public long Id { get; set; }

    public SceneObject? Row { get; private set; }

    internal Func<SceneObject>? RowFactory { get; set; }

    internal Action? OnRowShown { get; set; }

    public override bool IsEqualsElement(long id) => Id == id;

    internal void HideRow() => Row!.SetActive(false);

    internal void DestroyRow()
    {
        Scene.Destroy(Row);
        Row = null;
    }

    internal void ShowRow()
    {
        Row ??= RowFactory!();
        Row.SetActive(true);
        OnRowShown!();
    }
}
