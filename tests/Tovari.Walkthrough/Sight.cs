using System.Numerics;
using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>Finds things of the world as a player sees them.</summary>
internal sealed class Sight(World world)
{
    private const string CloneEnding = "(Clone)";

    /// <summary>The name as templates write it, without the mark of a copy.</summary>
    public static string NameOf(SceneObject it) => it.Name.EndsWith(CloneEnding, StringComparison.Ordinal) ? it.Name[..^CloneEnding.Length] : it.Name;

    /// <summary>In the order of the scene; texts that are just the wanted one come before those that only contain it.</summary>
    public IEnumerable<Sighting> Find(Target target) => target switch
    {
        Target.ShownText wanted => FindText(Flat(wanted.Text)).Select(Look),
        Target.Named named => FindNamed(named.Parts).Select(Look),
        _ => [],
    };

    public Sighting Look(SceneObject it)
    {
        if (!it.ActiveInHierarchy)
            return new Sighting(it, default, default, "it is switched off");
        var corners = new List<Vector2>();
        AddCorners(it, corners);
        if (corners.Count == 0)
            return new Sighting(it, default, default, "nothing of it shows");
        var (min, max) = (corners.Aggregate(Vector2.Min), corners.Aggregate(Vector2.Max));
        var hidden = max.X <= 0 || max.Y <= 0 || min.X >= Screen.Width || min.Y >= Screen.Height
            ? "it lies outside the screen"
            : IsCutOff(it) ? "the panel around it cuts it off" : null;
        return new Sighting(it, min, max, hidden);
    }

    /// <summary>The text as it is read: without markup, on one line.</summary>
    public static string TextOf(Label label)
    {
        var text = label.Text ?? "";
        if (!label.Markup)
            return Flat(text);
        var (markup, plain) = (new TextMarkup(), new System.Text.StringBuilder());
        for (var i = 0; i < text.Length;)
        {
            var tag = markup.Read(text, i);
            if (tag == 0)
                plain.Append(text[i]);
            i += Math.Max(tag, 1);
        }
        return Flat(plain.ToString());
    }

    private static string Flat(string text) => text.Replace("\n", "");

    private static IEnumerable<SceneObject> Walk(IEnumerable<Transform> tops)
        => tops.SelectMany(static t => Walk(t.Children).Prepend(t.SceneObject));

    private IEnumerable<SceneObject> FindText(string wanted)
        => Walk(world.RootTransforms)
            .Select(it => (it, Text: it.GetComponent<Label>() is { } label ? TextOf(label) : ""))
            .Where(found => found.Text.Contains(wanted, StringComparison.Ordinal))
            .OrderBy(found => found.Text.Length > wanted.Length)
            .Select(found => found.it);

    private IEnumerable<SceneObject> FindNamed(IReadOnlyList<NamePart> parts)
    {
        IEnumerable<SceneObject> found = [];
        foreach (var part in parts)
        {
            var among = part == parts[0] ? Walk(world.RootTransforms) : found.SelectMany(static it => Walk(it.Transform.Children)).Distinct();
            found = among.Where(it => NameOf(it) == part.Name);
            if (part.Number > 0)
                found = found.Where(it => Look(it).Hidden == null).Skip(part.Number - 1).Take(1);
        }
        return found;
    }

    /// <summary>An object without looks of its own takes the room of what is in it.</summary>
    private void AddCorners(SceneObject it, List<Vector2> corners)
    {
        var before = corners.Count;
        if (world.Module<Drawing>().Cameras.LastOrDefault(c => c.Target == null && c.Sees(it)) is { } camera)
        {
            var places = it.GetComponent<Widget>() is { } widget
                ? widget.IsVisible ? widget.WorldCorners : []
                : it.GetComponent<Renderer>() is { IsRunning: true } renderer ? [.. renderer.Drawn.ToArray().Select(v => v.Position)] : Array.Empty<Vector3>();
            foreach (var place in places)
            {
                var pixel = camera.WorldToScreen(place);
                corners.Add(new Vector2(pixel.X, pixel.Y));
            }
        }
        if (corners.Count > before || it.GetComponent<Widget>() != null)
            return;
        foreach (var child in it.Transform.Children)
        {
            if (child.SceneObject.ActiveSelf)
                AddCorners(child.SceneObject, corners);
        }
    }

    private static bool IsCutOff(SceneObject it)
        => it.GetComponent<Widget>() is { Panel: { } panel } widget && !panel.Shows(widget.WorldCenter);
}
