using System.Reflection;

namespace Tovari.Engine;

/// <summary>
/// Finds the classes that templates, animators and settings files refer to by their simple names. Programs register their own assemblies; the
/// engine's is always registered.
/// </summary>
public static class TemplateTypes
{
    private static readonly HashSet<Assembly> Assemblies = [];

    /// <summary>The components, state behaviours and records of the registered assemblies. Several classes can have the same name.</summary>
    private static readonly Dictionary<string, List<Type>> TypesByName = new(StringComparer.Ordinal);

    static TemplateTypes() => Register(typeof(TemplateTypes).Assembly);

    public static void Register(Assembly assembly)
    {
        lock (TypesByName)
        {
            if (!Assemblies.Add(assembly))
                return;
            foreach (var type in assembly.GetTypes())
            {
                if (type.IsAbstract || type.IsGenericTypeDefinition)
                    continue;
                if (!IsComponent(type) && !IsBehaviour(type) && !type.IsDefined(typeof(TemplateRecordAttribute)))
                    continue;
                if (!TypesByName.TryGetValue(type.Name, out var list))
                    TypesByName[type.Name] = list = [];
                list.Add(type);
            }
        }
    }

    internal static List<string> ComponentNames
    {
        get
        {
            lock (TypesByName)
                return [.. TypesByName.Where(n => n.Value.Exists(IsComponent)).Select(n => n.Key)];
        }
    }

    /// <summary>Returns null for an unknown name. Throws if several component classes have the name.</summary>
    public static Type? FindComponent(string name) => Find(name, IsComponent);

    public static Type? FindRecord(string name) => Find(name, static t => !IsComponent(t) && !IsBehaviour(t));

    /// <summary>Finds the <see cref="StateBehaviour"/> with this name, for animator files.</summary>
    public static Type? FindBehaviour(string name) => Find(name, IsBehaviour);

    private static bool IsBehaviour(Type type) => type.IsSubclassOf(typeof(StateBehaviour));

    /// <summary>Excludes <see cref="Transform"/>, because every object already has one. Templates set it with pos, rot and scale.</summary>
    private static bool IsComponent(Type type) => type.IsSubclassOf(typeof(Component)) && type != typeof(Transform);

    private static Type? Find(string name, Func<Type, bool> fits)
    {
        lock (TypesByName)
        {
            var found = TypesByName.GetValueOrDefault(name)?.Where(fits).ToList();
            if (found is { Count: > 1 })
                throw new InvalidOperationException($"{name} is the name of several classes: {string.Join(", ", found)}");
            return found?.SingleOrDefault();
        }
    }
}
