using Tovari.Engine;

namespace Tovari;

/// <summary>
/// A long list with one row for each record. The list opens quickly, because it creates each row only when it comes near the hole. Until then an
/// empty placeholder fills the space of the row.
/// </summary>
public abstract class GUIRecordListSubview<T>(GUIWindowedView view, string templatePath)
    : GUIGameCacheCameraScrollListSubview(view, ScrollType.VERTICAL, isReverse: true, templatePath) where T : class
{
    private const int MostRows = 60;

    private readonly Dictionary<string, Template> templates = [];
    private bool wasFilled;

    /// <summary>The placeholders whose rows are visible. <see cref="nextNear"/> is an empty list in which the next ones are collected.</summary>
    private List<RecordPlaceComponent> near = [];
    private List<RecordPlaceComponent> nextNear = [];

    /// <summary>
    /// All placeholders that have a row, the oldest row first. If there are too many rows, the oldest ones are destroyed to save memory.
    /// </summary>
    private readonly Queue<RecordPlaceComponent> made = [];

    private Grid Grid => ElementParent!.SceneObject.GetComponent<Grid>()!;

    /// <summary>Returns the records from top to bottom.</summary>
    protected abstract IEnumerable<T> GetRecords();

    protected abstract long GetId(T record);

    protected abstract string GetRowTemplate(T record);

    /// <summary>Fills a new row.</summary>
    protected abstract void ShowRow(SceneObject row, T record);

    protected virtual void OnRowSeen(T record)
    {
    }

    /// <summary>Adds a record at the top. If the player has scrolled down, the visible rows stay in place.</summary>
    public void AddOnTop(T record) => UpdateElements(() =>
    {
        AddPlace(record);
        SortPosition();
        var place = ViewCamera!.Transform;
        // The camera starts at 0 and moves down. If it is at the start of the list, it stays there and shows the new row.
        if (place.LocalPosition.Y > -Grid.CellHeight / 2)
            return;
        place.LocalPosition = place.LocalPosition with { Y = place.LocalPosition.Y - Grid.CellHeight };
        CheckVisible();
    });

    /// <summary>Returns the row of a record, or null if it hasn't been created yet.</summary>
    public TRow? FindRow<TRow>(long id) where TRow : Component => FindScrollItemComponent<RecordPlaceComponent>(id)?.Row?.GetComponent<TRow>();

    public IEnumerable<TRow> GetRows<TRow>() where TRow : Component
        => ObjectList.Select(static place => place.GetComponent<RecordPlaceComponent>()?.Row?.GetComponent<TRow>()).OfType<TRow>();

    protected sealed override void GenerateElements()
    {
        // Labels needn't be disabled one by one, because rows are deactivated as a whole.
        IsUseLabelCaches = false;
        foreach (var record in GetRecords().Reverse())
            AddPlace(record);
        if (wasFilled)
            SortPosition();
    }

    /// <summary>Keeps the scroll position when the list is created again.</summary>
    protected override void OnCreateDelay()
    {
        var place = ViewCamera!.Transform.LocalPosition;
        base.OnCreateDelay();
        if (wasFilled)
        {
            ViewCamera.Transform.LocalPosition = place;
            ViewCamera.PullInside();
            CheckVisible();
        }
        wasFilled = true;
    }

    /// <summary>
    /// Shows the rows near the hole and hides the others. All placeholders have the same height, so the positions of the rows can be calculated.
    /// </summary>
    public override void CheckVisible()
    {
        if (IsDestroyed || !ViewCamera.Exists())
            return;
        var (first, end) = FindNear();
        for (var i = first; i < end; i++)
            nextNear.Add(ObjectList[i].GetComponent<RecordPlaceComponent>()!);
        foreach (var place in near)
        {
            if (place.Exists() && !nextNear.Contains(place))
                place.Hide();
        }
        (near, nextNear) = (nextNear, near);
        nextNear.Clear();
        foreach (var place in near)
        {
            if (place.Row == null)
                made.Enqueue(place);
            place.Show();
        }
        ForgetOldRows();
    }

    private void ForgetOldRows()
    {
        for (var i = made.Count; i > MostRows; i--)
        {
            var oldest = made.Dequeue();
            if (near.Contains(oldest))
                made.Enqueue(oldest);
            else if (oldest.Exists())
                oldest.Forget();
        }
    }

    private (int First, int End) FindNear()
    {
        if (ObjectList.Count == 0)
            return (0, 0);
        var (top, (min, max)) = (GetHeight(0), ViewCamera!.View);
        var (half, reach) = (Grid.CellHeight / 2, (max.Y - min.Y) * VIEW_MARGIN);
        var last = ObjectList.Count - 1;
        // The grid hasn't arranged the placeholders yet, so all of them are in the same place.
        if (last > 0 && GetHeight(last) >= top)
            return (0, 0);
        var first = (int)MathF.Ceiling((top - half - max.Y - reach) / Grid.CellHeight);
        var end = (int)MathF.Floor((top + half - min.Y + reach) / Grid.CellHeight) + 1;
        return (Math.Clamp(first, 0, last + 1), Math.Clamp(end, 0, last + 1));
    }

    private float GetHeight(int index) => ViewCamera!.Transform.InverseTransformPoint(ObjectList[index].Transform.Position).Y;

    private void AddPlace(T record)
    {
        var item = new SceneObject($"Place_{GetId(record)}", ElementParent);
        item.AddComponent<Widget>().Size = new(Grid.CellWidth, Grid.CellHeight);
        var place = item.AddComponent<RecordPlaceComponent>();
        (place.Id, place.Make, place.Seen) = (GetId(record), () => MakeRow(item, record), () => OnRowSeen(record));
        AddChild(item, false);
    }

    private SceneObject MakeRow(SceneObject place, T record)
    {
        var path = GetRowTemplate(record);
        if (!templates.TryGetValue(path, out var template))
            templates.Add(path, template = SafeUIUtils.LoadTemplateWithAspectRatio(path));
        var row = Scene.Instantiate(template, place.Transform);
        ShowRow(row, record);
        row.SetLayerRecursively(place.Layer);
        return row;
    }
}

/// <summary>The placeholder for a record in a long list.</summary>
public class RecordPlaceComponent : GameCacheScrollItemComponent
{
    public long Id { get; set; }

    public SceneObject? Row { get; private set; }

    internal Func<SceneObject>? Make { get; set; }

    internal Action? Seen { get; set; }

    public override bool IsEqualsElement(long id) => Id == id;

    internal void Hide() => Row!.SetActive(false);

    internal void Forget()
    {
        Scene.Destroy(Row);
        Row = null;
    }

    internal void Show()
    {
        Row ??= Make!();
        Row.SetActive(true);
        Seen!();
    }
}
