using System.Diagnostics.CodeAnalysis;

namespace Tovari.Engine;

public static class EngineObjectExtensions
{
    /// <summary>
    /// False for null and for what was destroyed or is marked for it. `?.`, `??` and `is null` don't see that.
    /// </summary>
    public static bool Exists([NotNullWhen(true)] this EngineObject? it)
        => it is { Lifetime: Lifetime.Alive or Lifetime.Ending };
}
