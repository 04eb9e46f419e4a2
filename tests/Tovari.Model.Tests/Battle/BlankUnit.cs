using System.Runtime.CompilerServices;

namespace Tovari;

/// <summary>Creates units without calling a constructor. They have no field, no card and no hit points.</summary>
internal static class BlankUnit
{
    public static Unit Create() => (Unit)RuntimeHelpers.GetUninitializedObject(typeof(Unit));
}
