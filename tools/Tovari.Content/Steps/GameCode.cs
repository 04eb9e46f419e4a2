using System.Reflection;
using Tovari.Engine;

namespace Tovari.Content;

/// <summary>The classes that templates and settings name.</summary>
internal static class GameCode
{
    private static readonly Assembly[] Assemblies = [typeof(Component).Assembly, Assembly.Load("Tovari.Game")];

    static GameCode()
    {
        foreach (var assembly in Assemblies)
            TemplateTypes.Register(assembly);
    }

    /// <summary>Changes with every change of the code: a renamed field must be found in old templates.</summary>
    public static string Version { get; } = string.Join(' ', Assemblies.Select(a => a.ManifestModule.ModuleVersionId));
}
