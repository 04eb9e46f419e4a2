using System.Collections.Concurrent;

namespace Tovari.Engine;

/// <summary>One material for each shader, so that widgets with the same one are drawn together.</summary>
internal static class WidgetMaterials
{
    private static readonly ConcurrentDictionary<string, Material> Known = new();

    public static Material Of(string shader) => Known.GetOrAdd(shader, static name => new Material(name));
}
