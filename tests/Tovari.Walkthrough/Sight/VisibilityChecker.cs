using System.Numerics;
using System.Text;
using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>Finds objects by name or text, and the area of the screen that they occupy.</summary>
internal sealed class VisibilityChecker(World world)
{
    private const string CloneSuffix = "(Clone)";

    /// <summary>Whether inactive objects are found, too. The scene has many of them, and only the message of a failed step needs them.</summary>
    public bool IncludesInactive { get; set; }

    /// <summary>Returns the object's name without "(Clone)", which is appended when an object is created from a template.</summary>
    public static string GetName(SceneObject it) => it.Name[..GetNameLength(it.Name)];

    /// <summary>Returns all matches in the order of the scene. Texts that equal the wanted one come before those that only contain it.</summary>
    public IEnumerable<VisibilityResult> Find(Target target) => target switch
    {
        Target.ShownText wanted => FindObjectsWithText(RemoveLineBreaks(wanted.Text)).Select(GetVisibility),
        Target.Named named => FindNamed(named.Parts).Select(GetVisibility),
        _ => [],
    };

    public VisibilityResult GetVisibility(SceneObject it)
    {
        if (!it.ActiveInHierarchy)
            return new VisibilityResult(it, PixelBox.Empty, "it is inactive");
        var (whole, seen) = Measure(it);
        var hidden = whole.IsEmpty ? "it draws nothing" : seen.IsEmpty ? "it is outside the screen or its list" : null;
        return new VisibilityResult(it, seen, hidden);
    }

    /// <summary>Returns the text without markup and line breaks.</summary>
    public static string GetText(Label label)
    {
        var text = label.Text ?? "";
        if (!label.Markup || !text.Contains('['))
            return RemoveLineBreaks(text);
        var (markup, plain) = (new TextMarkup(), new StringBuilder());
        for (var i = 0; i < text.Length;)
        {
            var tagLength = markup.Read(text, i);
            if (tagLength == 0)
                plain.Append(text[i]);
            i += Math.Max(tagLength, 1);
        }
        return RemoveLineBreaks(plain.ToString());
    }

    /// <summary>Returns the texts of all active objects, including covered ones.</summary>
    public IEnumerable<string> FindTexts()
    {
        var found = new List<SceneObject>();
        Collect(world.RootTransforms, static it => it.GetComponent<Label>() is { Text.Length: > 0 }, found);
        return found.Select(static it => GetText(it.GetComponent<Label>()!));
    }

    private static string RemoveLineBreaks(string text) => text.Replace("\n", "");

    /// <summary>Adds objects and descendants for which the predicate returns true.</summary>
    private void Collect(IReadOnlyList<Transform> tops, Func<SceneObject, bool> predicate, List<SceneObject> found)
    {
        // Not with LINQ: while a step waits, this checks thousands of objects per frame.
        for (var i = 0; i < tops.Count; i++)
        {
            var top = tops[i];
            if (!IncludesInactive && !top.SceneObject.ActiveSelf)
                continue;
            if (predicate(top.SceneObject))
                found.Add(top.SceneObject);
            if (top.Children.Count > 0)
                Collect(top.Children, predicate, found);
        }
    }

    private List<SceneObject> FindObjectsWithText(string wanted)
    {
        var (exactMatches, partialMatches) = (new List<SceneObject>(), new List<SceneObject>());
        Collect(world.RootTransforms, it =>
        {
            if (it.GetComponent<Label>() is not { } label || GetText(label) is var text && !text.Contains(wanted, StringComparison.Ordinal))
                return false;
            if (text.Length > wanted.Length)
                partialMatches.Add(it);
            return text.Length == wanted.Length;
        }, exactMatches);
        return [.. exactMatches, .. partialMatches];
    }

    private IEnumerable<SceneObject> FindNamed(IReadOnlyList<NamePart> parts)
    {
        var found = FilterByNumber(FindNamed(world.RootTransforms, parts[0].Name), parts[0].Number);
        foreach (var part in parts.Skip(1))
            found = FilterByNumber(found.SelectMany(it => FindNamed(it.Transform.Children, part.Name)).Distinct(), part.Number);
        return found;
    }

    /// <summary>Returns only the visible object with this number, counted from 1; all objects for 0.</summary>
    private IEnumerable<SceneObject> FilterByNumber(IEnumerable<SceneObject> found, int number)
        => number == 0 ? found : found.Where(it => GetVisibility(it).HiddenReason == null).Skip(number - 1).Take(1);

    private List<SceneObject> FindNamed(IReadOnlyList<Transform> tops, string name)
    {
        var found = new List<SceneObject>();
        Collect(tops, it => it.Name.AsSpan(0, GetNameLength(it.Name)).SequenceEqual(name), found);
        return found;
    }

    private static int GetNameLength(string name)
        => name.EndsWith(CloneSuffix, StringComparison.Ordinal) ? name.Length - CloneSuffix.Length : name.Length;

    /// <summary>
    /// Returns the object's whole area and the part that isn't clipped. An object that has no widget and draws nothing has the area of its children.
    /// </summary>
    private (PixelBox Whole, PixelBox Visible) Measure(SceneObject it)
    {
        var (all, seen) = (PixelBox.Empty, PixelBox.Empty);
        // The last camera draws in front of the others, but the object may be outside its view.
        foreach (var camera in world.Module<Drawing>().Cameras.Where(c => c.Target == null && c.DrawsLayerOf(it)).Reverse())
        {
            var bounds = it.GetComponent<Widget>() is { } widget ? MeasureWidget(widget, camera) : MeasureRenderer(it, camera);
            (all, seen) = (all.Unite(bounds), Clip(bounds, camera, it.GetComponent<Widget>()?.Panel));
            if (!seen.IsEmpty)
                break;
        }
        if (!all.IsEmpty || it.GetComponent<Widget>() != null)
            return (all, seen);
        foreach (var child in it.Transform.Children)
        {
            if (!child.SceneObject.ActiveSelf)
                continue;
            var (childAll, childSeen) = Measure(child.SceneObject);
            (all, seen) = (all.Unite(childAll), seen.Unite(childSeen));
        }
        return (all, seen);
    }

    private static PixelBox MeasureWidget(Widget widget, Camera camera)
        => widget.IsVisible ? GetBounds(camera, widget.WorldCorners) : PixelBox.Empty;

    private static PixelBox MeasureRenderer(SceneObject it, Camera camera)
    {
        if (it.GetComponent<Renderer>() is not { IsEnabledInScene: true } renderer)
            return PixelBox.Empty;
        var corners = new Vector3[renderer.DrawnCorners.Length];
        for (var i = 0; i < corners.Length; i++)
            corners[i] = renderer.DrawnCorners[i].Position;
        return GetBounds(camera, corners);
    }

    /// <summary>Returns the part of the box that lies inside the camera's area and all clipping panels around it.</summary>
    private static PixelBox Clip(PixelBox box, Camera camera, Panel? panel)
    {
        var area = camera.PixelArea;
        box = box.Intersect(new PixelBox(new Vector2(area.X, area.Y), new Vector2(area.X + area.Width, area.Y + area.Height)));
        for (; panel != null; panel = panel.ParentArea?.Panel)
        {
            if (panel.Clips)
                box = box.Intersect(GetBounds(camera, panel.WorldCorners));
        }
        return box;
    }

    private static PixelBox GetBounds(Camera camera, Vector3[] points)
    {
        var box = PixelBox.Empty;
        foreach (var point in points)
        {
            var pixel = camera.WorldToScreen(point);
            box = box.Include(new Vector2(pixel.X, pixel.Y));
        }
        return box;
    }
}
