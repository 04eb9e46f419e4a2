using Tovari.Engine;

namespace Tovari;

/// <summary>
/// A long list with one row for each record. Rows are only made when they come near the hole, so that a thousand open like
/// ten; until then an empty place stands for each.
/// </summary>
public abstract class GUIRecordListSubview<T>(GUIWindowedView view, string templatePath)
    : GUIGameCacheCameraScrollListSubview(view, ScrollType.VERTICAL, isReverse: true, templatePath) where T : class
{
    private const int MostRows = 60;

    private readonly Dictionary<string, Template> templates = [];
    private bool wasFilled;

    /// <summary>The places whose rows show, and room for the next ones.</summary>
    private List<RecordPlaceComponent> near = [];
    private List<RecordPlaceComponent> nextNear = [];

    /// <summary>Those with rows, as they were made. A list that was scrolled far would fill the memory with rows that nobody sees.</summary>
    private readonly Queue<RecordPlaceComponent> made = [];

    private Grid Grid => ElementParent!.SceneObject.GetComponent<Grid>()!;

    /// <summary>From the top.</summary>
    protected abstract IEnumerable<T> GetRecords();

    protected abstract long GetId(T record);

    protected abstract string GetRowTemplate(T record);

    /// <summary>Fills a new row.</summary>
    protected abstract void ShowRow(SceneObject row, T record);

    protected virtual void OnRowSeen(T record)
    {
    }

    /// <summary>What the player looks at stays where it is.</summary>
    public void AddOnTop(T record) => UpdateElements(() =>
    {
        AddPlace(record);
        SortPosition();
        var place = ViewCamera!.Transform;
        // The camera begins at the origin and goes down.
        if (place.LocalPosition.Y > -Grid.CellHeight / 2)
            return;
        place.LocalPosition = place.LocalPosition with { Y = place.LocalPosition.Y - Grid.CellHeight };
        CheckVisible();
    });

    /// <summary>The row of a record, if it was made already.</summary>
    public TRow? FindRow<TRow>(long id) where TRow : Component => FindScrollItemComponent<RecordPlaceComponent>(id)?.Row?.GetComponent<TRow>();

    public IEnumerable<TRow> GetRows<TRow>() where TRow : Component
        => ObjectList.Select(static place => place.GetComponent<RecordPlaceComponent>()?.Row?.GetComponent<TRow>()).OfType<TRow>();

    protected sealed override void GenerateElements()
    {
        // Rows do this for themselves as a whole.
        IsUseLabelCaches = false;
        foreach (var record in GetRecords().Reverse())
            AddPlace(record);
        if (wasFilled)
            SortPosition();
    }

    /// <summary>A list that is made anew shows the same part as before.</summary>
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

    /// <summary>All places are alike, so those near the hole are found without a look at the others.</summary>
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
        // Before the grid has placed them all lie in one place.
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

/// <summary>Stands for a record of a long list.</summary>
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
