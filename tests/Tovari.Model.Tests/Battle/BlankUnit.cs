using System.Runtime.CompilerServices;

namespace Tovari;

/// <summary>Units that were never made for a field: nothing but themselves.</summary>
internal static class BlankUnit
{
    public static Unit Create() => (Unit)RuntimeHelpers.GetUninitializedObject(typeof(Unit));
}
