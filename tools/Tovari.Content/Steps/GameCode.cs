using Tovari.Engine;

namespace Tovari.Content;

/// <summary>Registers the game's classes, which templates and settings refer to.</summary>
internal static class GameCode
{
    static GameCode() => TemplateNames.Register();

    /// <summary>Changes with the code of Tovari.Engine and Tovari.Game, so that templates are checked again: they may set a renamed field.</summary>
    public static string Version { get; }
        = $"{typeof(Component).Module.ModuleVersionId} {typeof(TemplateNames).Module.ModuleVersionId}";
}
