using System.Collections.Concurrent;
using System.Reflection;

namespace Tovari.Engine;

/// <summary>A moment of a clip at which a method of a component is called by its name, with one value or none.</summary>
internal sealed record ClipCall(float Time, string Method, string? Value, SourcePlace Place)
{
    private static readonly ConcurrentDictionary<(Type Type, string Name, int Parameters), MethodInfo?> Known = new();

    /// <summary>Calls the first component of the object that has the method. An error in it is logged.</summary>
    public void Run(SceneObject on) => Guard.Run((Call: this, on), static x => x.Call.Invoke(x.on));

    private void Invoke(SceneObject on)
    {
        foreach (var component in on.Components)
        {
            if (!component.Exists() || FindMethod(component.GetType()) is not { } method)
                continue;
            method.Invoke(component, BindingFlags.DoNotWrapExceptions, null, Arguments(method), null);
            return;
        }
        throw new MissingMethodException($"{Place}: nothing on {on.Name} has a method {Method}");
    }

    public MethodInfo? FindMethod(Type type) => Known.GetOrAdd((type, Method, Value == null ? 0 : 1), static key =>
        key.Type.GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
            .FirstOrDefault(m => m.Name == key.Name && !m.IsGenericMethod && m.GetParameters().Length == key.Parameters));

    /// <summary>Whether the written value is one that the method takes.</summary>
    public bool Fits(MethodInfo method) => Value == null || TextValues.TryParse(method.GetParameters()[0].ParameterType, Value, out _);

    private object?[]? Arguments(MethodInfo method)
    {
        if (Value == null)
            return null;
        return TextValues.TryParse(method.GetParameters()[0].ParameterType, Value, out var value)
            ? [value]
            : throw new FormatException($"{Place}: {Method} doesn't take \"{Value}\"");
    }
}
