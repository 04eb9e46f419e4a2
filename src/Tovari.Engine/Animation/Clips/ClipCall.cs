using System.Collections.Concurrent;
using System.Reflection;

namespace Tovari.Engine;

/// <summary>Calls a method of a component by name at a certain time of a clip, with one argument or none.</summary>
internal sealed record ClipCall(float Time, string Method, string? Value, SourcePlace Place)
{
    private static readonly ConcurrentDictionary<(Type Type, string Name, int ParameterCount), MethodInfo?> MethodCache = new();

    /// <summary>Calls the method on the first component that has it. Exceptions are logged.</summary>
    public void Run(SceneObject on) => Guard.Run((Call: this, on), static x => x.Call.Invoke(x.on));

    private void Invoke(SceneObject on)
    {
        foreach (var component in on.Components)
        {
            if (!component.Exists() || FindMethod(component.GetType()) is not { } method)
                continue;
            method.Invoke(component, BindingFlags.DoNotWrapExceptions, null, CreateArguments(method), null);
            return;
        }
        throw new MissingMethodException($"{Place}: no component of {on.Name} has a method {Method}");
    }

    public MethodInfo? FindMethod(Type type) => MethodCache.GetOrAdd((type, Method, Value == null ? 0 : 1), static key =>
        key.Type.GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
            .FirstOrDefault(m => m.Name == key.Name && !m.IsGenericMethod && m.GetParameters().Length == key.ParameterCount));

    /// <summary>Returns false if there is a value that can't be converted to the type of the method's parameter.</summary>
    public bool CanPassValueTo(MethodInfo method) => Value == null || ValueParser.TryParse(method.GetParameters()[0].ParameterType, Value, out _);

    private object?[]? CreateArguments(MethodInfo method)
    {
        if (Value == null)
            return null;
        return ValueParser.TryParse(method.GetParameters()[0].ParameterType, Value, out var value)
            ? [value]
            : throw new FormatException($"{Place}: {Method} can't be called with \"{Value}\"");
    }
}
