using System.Numerics;

namespace Tovari.Engine;

/// <summary>A half-line; the direction has length 1.</summary>
public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    /// <summary>Calculates where the ray meets a plane. Returns false if it is parallel to the plane or points away from it.</summary>
    public bool TryHit(Plane plane, out Vector3 point)
    {
        var towards = Vector3.Dot(plane.Normal, Direction);
        var distance = -Plane.DotCoordinate(plane, Origin) / towards;
        var hit = MathF.Abs(towards) > 1e-6f && distance >= 0;
        point = hit ? Origin + Direction * distance : default;
        return hit;
    }
}
