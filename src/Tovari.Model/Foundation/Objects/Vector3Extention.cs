/*
 * Returns copies of a vector with one component replaced or shifted. The vector passed in stays
 * unchanged, so callers must use the result: AddY(5) on (1, 2, 3) gives (1, 7, 3).
 */
using System.Numerics;

namespace Tovari;

public static class Vector3Extention
{
    public static Vector3 SetX(this Vector3 v, float x) => v with { X = x };

    public static Vector3 SetY(this Vector3 v, float y) => v with { Y = y };

    public static Vector3 SetZ(this Vector3 v, float z) => v with { Z = z };

    public static Vector3 AddX(this Vector3 v, float x) => v with { X = v.X + x };

    public static Vector3 AddY(this Vector3 v, float y) => v with { Y = v.Y + y };

    public static Vector3 AddZ(this Vector3 v, float z) => v with { Z = v.Z + z };
}
