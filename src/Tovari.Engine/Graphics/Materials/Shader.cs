using System.Reflection;
using System.Text.RegularExpressions;

namespace Tovari.Engine;

/// <summary>
/// A fragment shader, found by name. Each is a text file in the folder Shaders with its name in the first line. The graphics device compiles it when
/// it is first used.
/// </summary>
public sealed partial class Shader
{
    private const string ResourcePrefix = "Tovari.Engine.Graphics.Materials.Shaders.";

    private static readonly Dictionary<string, Shader> Shaders = Load();
    private static readonly HashSet<string> MissingNames = [];

    private Shader(string name, string source)
    {
        (Name, Source) = (name, source);
        Properties = UniformPattern().Matches(ReadSourceFile("Common.glsl") + source).ToDictionary(m => m.Groups[2].Value, m => m.Groups[1].Value switch
        {
            "sampler2D" => typeof(Texture),
            "vec4" => typeof(Color),
            _ => typeof(float),
        });
    }

    /// <summary>Texture times colour.</summary>
    public static Shader Plain { get; } = Shaders["Sprites/Default"];

    /// <summary>The colour alone.</summary>
    internal static Shader Untextured { get; } = Shaders["Sprites/Flat"];

    public string Name { get; }

    /// <summary>Names and types of the values that materials can set.</summary>
    internal IReadOnlyDictionary<string, Type> Properties { get; }

    internal static IEnumerable<string> Names => Shaders.Keys.Order(StringComparer.Ordinal);

    /// <summary>The content of the file, without the common code that the device puts before it.</summary>
    internal string Source { get; }

    public static Shader? Find(string name) => Shaders.GetValueOrDefault(name);

    internal static Shader FindOrPlain(string name)
    {
        if (Shaders.TryGetValue(name, out var shader))
            return shader;
        lock (MissingNames)
        {
            if (MissingNames.Add(name))
                DebugLog.LogEngineWarning($"There is no shader {name}: the plain sprite shader is used instead");
        }
        return Plain;
    }

    internal static string ReadSourceFile(string file)
    {
        using var stream = Assembly.GetExecutingAssembly().GetManifestResourceStream(ResourcePrefix + file)!;
        return new StreamReader(stream).ReadToEnd();
    }

    /// <summary>Finds the properties that a shader declares. Group 1 is the type, group 2 the name.</summary>
    [GeneratedRegex(@"uniform (sampler2D|float|vec4) (\w+);")]
    internal static partial Regex UniformPattern();

    private static Dictionary<string, Shader> Load()
    {
        var shaders = new Dictionary<string, Shader>(StringComparer.Ordinal);
        foreach (var file in Assembly.GetExecutingAssembly().GetManifestResourceNames())
        {
            if (!file.StartsWith(ResourcePrefix, StringComparison.Ordinal) || !file.EndsWith(".frag", StringComparison.Ordinal))
                continue;
            var source = ReadSourceFile(file[ResourcePrefix.Length..]);
            var name = source[..source.IndexOf('\n')].TrimStart('/').Trim();
            shaders.Add(name, new Shader(name, source));
        }
        return shaders;
    }
}
