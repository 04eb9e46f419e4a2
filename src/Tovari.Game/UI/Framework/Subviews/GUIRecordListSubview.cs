using Tovari.Engine;

namespace Tovari;

/// <summary>
/// A long list with one row for each record. Rows are only made when they come near the hole, so that a thousand open like
/// ten; until then an empty place stands for each.
/// </summary>
public abstract class GUIRecordListSubview<T>(GUIWindowedView view, string templatePath)
    : GUIGameCacheCameraScrollListSubview(view, ScrollType.VERTICAL, isReverse: true, templatePath) where T : class
{
    private readonly Dictionary<string, Template> templates = [];
    private bool wasFilled;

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

    protected override void OnShowElement(SceneObject item) => item.GetComponent<RecordPlaceComponent>()!.Show();

    protected override void OnHideElement(SceneObject item)
    {
        if (item.GetComponent<RecordPlaceComponent>()?.Row is { } row)
            row.SetActive(false);
    }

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

    internal void Show()
    {
        Row ??= Make!();
        Row.SetActive(true);
        Seen!();
    }
}
