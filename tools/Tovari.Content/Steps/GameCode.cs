using Tovari.Engine;

namespace Tovari.Content;

/// <summary>Registers the game's classes, which templates and settings refer to.</summary>
internal static class GameCode
{
    static GameCode() => TemplateNames.Register();

    /// <summary>Changes with the code, so that templates are checked again: they may contain a field that was renamed.</summary>
    public static string Version { get; }
        = $"{typeof(Component).Module.ModuleVersionId} {typeof(TemplateNames).Module.ModuleVersionId}";
}
