/*
 * Turns an interface without a handwritten implementation into a logger: the proxy from Create
 * routes calls on ILogger to Invoke, which filters them by method name.
 */
using System.Reflection;

namespace Tovari.Battles;

/// <summary>Prints the warnings and errors of the simulation.</summary>
public class ConsoleLogger : DispatchProxy
{
    public static ILogger Create() => Create<ILogger, ConsoleLogger>();

    protected override object? Invoke(MethodInfo? method, object?[]? args)
    {
        if (method?.Name is nameof(ILogger.LogWarning) or nameof(ILogger.LogError) or nameof(ILogger.LogSerious))
            Console.Error.WriteLine(args![0]);
        // Methods that return text give an empty string, so that callers don't get null.
        return method?.ReturnType == typeof(string) ? "" : null;
    }
}
