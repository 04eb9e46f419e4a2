using Tovari.Engine;

namespace Tovari.Walkthrough;

/// <summary>Writes the names, texts and positions of visible objects as a tree, for authors of walks.</summary>
internal sealed class Listing(VisibilityChecker visibility, TextWriter output)
{
    /// <summary>Number of successive objects with the same name that are listed. Further ones are only counted.</summary>
    private const int MaxRepetitions = 5;

    /// <param name="root">The object to list with its children; null for the whole scene.</param>
    public void Write(SceneObject? root)
    {
        if (root == null)
            WriteAll(World.Current.RootTransforms, 0);
        else
            WriteAll([root.Transform], 0);
    }

    private void WriteAll(IEnumerable<Transform> all, int depth)
    {
        var visible = all.Select(t => visibility.GetVisibility(t.SceneObject)).Where(s => s.HiddenReason == null).ToList();
        for (int i = 0, alike = 0; i < visible.Count; i++)
        {
            alike = i > 0 && GetNameAt(i) == GetNameAt(i - 1) ? alike + 1 : 0;
            if (alike == MaxRepetitions)
            {
                var end = i + 1;
                while (end < visible.Count && GetNameAt(end) == GetNameAt(i))
                    end++;
                output.WriteLine($"{new string(' ', depth * 2)}{GetNameAt(i)} … {end - i} more");
                i = end - 1;
                continue;
            }
            Write(visible[i], depth);
        }

        string GetNameAt(int index) => VisibilityChecker.GetName(visible[index].Object);
    }

    private void Write(VisibilityResult seen, int depth)
    {
        var root = seen.Object;
        var text = root.GetComponent<Label>() is { } label ? $" \"{VisibilityChecker.GetText(label)}\"" : "";
        var touch = root.GetComponent<BoxCollider>() is { IsEnabledInScene: true } ? ", takes touches" : "";
        var (middle, size) = (seen.Box.Middle, seen.Box.Size);
        output.WriteLine(
            $"{new string(' ', depth * 2)}{VisibilityChecker.GetName(root)}{text} at {middle.X:F0},{Screen.Height - middle.Y:F0}, {size.X:F0}x{size.Y:F0}{touch}");
        WriteAll(root.Transform.Children, depth + 1);
    }
}
