/*
 * Finds out by reflection which update hooks a component type overrides and caches the answer by
 * type, so that later lookups skip the reflection.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Tovari.Engine;

/// <summary>Which update methods a component type overrides. The others are never called, to save time.</summary>
internal sealed record ComponentTraits(bool OverridesFixedUpdate, bool OverridesUpdate, bool OverridesLateUpdate)
{
    public static readonly ComponentTraits None = new(false, false, false);

    private static readonly ConcurrentDictionary<Type, ComponentTraits> Cache = new();

    public static ComponentTraits GetFor(Type type) => Cache.GetOrAdd(type, static t => new ComponentTraits(
        Overrides(t, "OnFixedUpdate"), Overrides(t, "OnUpdate"), Overrides(t, "OnLateUpdate")));

    /// <summary>
    /// Reflection returns the most derived version, so a hook that is inherited unchanged reports
    /// Component as its declaring type.
    /// </summary>
    private static bool Overrides(Type type, string hook)
        => type.GetMethod(hook, BindingFlags.Instance | BindingFlags.NonPublic, Type.EmptyTypes)!.DeclaringType != typeof(Component);
}
