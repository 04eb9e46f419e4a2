using System.Collections.Concurrent;

namespace Tovari.Engine;

/// <summary>Provides one shared material per shader, so that widgets with the same shader can be drawn together.</summary>
internal static class WidgetMaterials
{
    private static readonly ConcurrentDictionary<string, Material> Cache = new();

    /// <summary>A colour of 0.5 leaves the picture unchanged, so that lighter colours can brighten it.</summary>
    public static Material Picture { get; } = GetMaterial("Unlit/Transparent Colored UI", oldMaterial: null);

    public static Material Text { get; } = GetMaterial("Unlit/Transparent Colored UI Text", oldMaterial: null);

    /// <summary>
    /// Returns the shared material of the shader. If the old material has settings of its own, returns a copy of it with this shader instead.
    /// </summary>
    public static Material GetMaterial(string shader, Material? oldMaterial)
        => oldMaterial == null || oldMaterial.Values.Entries.IsEmpty && !oldMaterial.Additive
            ? Cache.GetOrAdd(shader, static name => new Material(name))
            : oldMaterial.WithShader(shader);
}
