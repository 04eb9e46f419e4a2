/*
 * Holds ready-made vectors, colours and a rotation as shared read-only values, so that callers
 * needn't build them.
 */
using System.Numerics;
using Tovari.Engine;

namespace Tovari;

public static class EngineUtils
{
    public static readonly Vector3 V3_ZERO = Vector3.Zero;
    public static readonly Vector3 V3_ONE = Vector3.One;
    public static readonly Vector3 V3_UP = new(0, 1, 0);
    public static readonly Vector3 V3_BACK = new(0, 0, -1);
    /// <summary>
    /// With V3_VIEWPORT_BOTTOMLEFT this spans a unit square at depth 0; V3_HALF_2D is its centre.
    /// </summary>
    public static readonly Vector3 V3_VIEWPORT_TOPRIGHT = new(1, 1, 0);
    public static readonly Vector3 V3_VIEWPORT_BOTTOMLEFT = new(0, 0, 0);
    public static readonly Vector3 V3_HALF_2D = new(0.5f, 0.5f, 0);
    public static readonly Vector2 V2_ZERO = Vector2.Zero;
    public static readonly Vector2 V2_ONE = Vector2.One;
    public static readonly Color COLOR_WHITE = new(1, 1, 1);
    public static readonly Color COLOR_GREY = new(0.5f, 0.5f, 0.5f);
    public static readonly Color COLOR_RED = new(1, 0, 0);
    public static readonly Color COLOR_GREEN = new(0, 1, 0);
    public static readonly Color COLOR_CYAN = new(0, 1, 1);
    public static readonly Color COLOR_MAGENTA = new(1, 0, 1);
    public static readonly Color COLOR_BLACK = new(0, 0, 0);
    /// <summary>
    /// Paler than COLOR_RED, since green and blue are at half instead of 0.
    /// </summary>
    public static readonly Color COLOR_HQ_RED = new(1, 0.5f, 0.5f);
    /// <summary>
    /// Means no rotation; default(Quaternion) can't replace it, because that has W = 0 instead of
    /// 1.
    /// </summary>
    public static readonly Quaternion QUAT_IDENTITY = Quaternion.Identity;
}
