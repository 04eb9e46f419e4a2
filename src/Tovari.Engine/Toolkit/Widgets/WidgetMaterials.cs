using System.Collections.Concurrent;

namespace Tovari.Engine;

/// <summary>One material for each shader, so that widgets with the same one are drawn together.</summary>
internal static class WidgetMaterials
{
    private static readonly ConcurrentDictionary<string, Material> Known = new();

    /// <summary>Neutral at a colour of one half, so that a tint can brighten the picture too.</summary>
    public static Material Picture { get; } = With("Unlit/Transparent Colored UI", old: null);

    public static Material Text { get; } = With("Unlit/Transparent Colored UI Text", old: null);

    /// <summary>The shader's common material, or a copy of the old one when that has more to it than its shader.</summary>
    public static Material With(string shader, Material? old)
        => old == null || old.Values.Entries.IsEmpty && !old.Additive
            ? Known.GetOrAdd(shader, static name => new Material(name))
            : old.With(shader);
}
