/*
 * Maps each tag to its objects, so that a search by tag needn't walk the scene tree.
 */
namespace Tovari.Engine;

/// <summary>The tagged objects of a world, in the order in which they got their tag.</summary>
internal sealed class TagIndex
{
    private readonly Dictionary<string, List<SceneObject>> objectsByTag = new(StringComparer.Ordinal);

    public void ChangeTag(SceneObject it, string from, string to)
    {
        if (from == to)
            return;
        // The indexer throws for an unknown tag, so from must be the tag the object is registered
        // under.
        if (from.Length > 0)
            objectsByTag[from].Remove(it);
        if (to.Length == 0)
            return;
        if (!objectsByTag.TryGetValue(to, out var list))
            objectsByTag[to] = list = [];
        list.Add(it);
    }

    public SceneObject? FindActiveObject(string tag)
    {
        if (!objectsByTag.TryGetValue(tag, out var list))
            return null;
        foreach (var it in list)
        {
            // Objects that are inactive or marked for destruction can still be listed, so skip
            // them here.
            if (it.Exists() && it.ActiveInHierarchy)
                return it;
        }
        return null;
    }
}
