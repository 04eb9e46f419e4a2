using System.Collections.Concurrent;

namespace Tovari.Engine;

/// <summary>Provides one material per shader, so that widgets with the same shader are drawn together.</summary>
internal static class WidgetMaterials
{
    private static readonly ConcurrentDictionary<string, Material> Known = new();

    /// <summary>A colour of 0.5 leaves the picture unchanged, so that lighter colours can brighten it.</summary>
    public static Material Picture { get; } = With("Unlit/Transparent Colored UI", old: null);

    public static Material Text { get; } = With("Unlit/Transparent Colored UI Text", old: null);

    /// <summary>
    /// Returns the shared material of the shader. If the old material has settings of its own, returns a copy of it with this shader instead.
    /// </summary>
    public static Material With(string shader, Material? old)
        => old == null || old.Values.Entries.IsEmpty && !old.Additive
            ? Known.GetOrAdd(shader, static name => new Material(name))
            : old.With(shader);
}
