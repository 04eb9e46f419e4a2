using System.Diagnostics.CodeAnalysis;

namespace Tovari.Engine;

public static class EngineObjectExtensions
{
    /// <summary>
    /// Returns false for null and for objects that are destroyed or marked for destruction. `?.`, `??` and `is null` only check for null.
    /// </summary>
    public static bool Exists([NotNullWhen(true)] this EngineObject? it)
        => it is { Lifetime: Lifetime.Alive or Lifetime.RunningLastHooks };
}
