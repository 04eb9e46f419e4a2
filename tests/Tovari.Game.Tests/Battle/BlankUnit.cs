using System.Runtime.CompilerServices;

namespace Tovari;

/// <summary>Units that were never placed on a field: they have a kind at most.</summary>
internal static class BlankUnit
{
    public static Unit Create() => (Unit)RuntimeHelpers.GetUninitializedObject(typeof(Unit));

    public static Unit Create(CardType type)
    {
        var unit = Create();
        GetType(unit) = type;
        return unit;
    }

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "type")]
    private static extern ref CardType GetType(Unit unit);
}
