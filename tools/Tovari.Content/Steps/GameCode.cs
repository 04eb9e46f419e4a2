using Tovari.Engine;

namespace Tovari.Content;

/// <summary>The classes that templates and settings name.</summary>
internal static class GameCode
{
    static GameCode() => SceneNames.Define();

    /// <summary>Changes with every change of the code: a renamed field must be found in old templates.</summary>
    public static string Version { get; }
        = $"{typeof(Component).Module.ModuleVersionId} {typeof(SceneNames).Module.ModuleVersionId}";
}
