using System.Runtime.CompilerServices;

namespace Tovari;

/// <summary>Creates units without calling a constructor, for tests that need no field.</summary>
internal static class BlankUnit
{
    public static Unit Create() => (Unit)RuntimeHelpers.GetUninitializedObject(typeof(Unit));
}
