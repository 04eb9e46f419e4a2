using System.Numerics;

namespace Tovari.Engine;

/// <summary>Converts rotations to and from angles in degrees, and directions to rotations.</summary>
public static class Rotations
{
    private const float RadiansPerDegree = MathF.PI / 180;

    /// <summary>Turns about z first, then x, then y.</summary>
    public static Quaternion FromEuler(Vector3 degrees)
        => Quaternion.CreateFromYawPitchRoll(degrees.Y * RadiansPerDegree, degrees.X * RadiansPerDegree, degrees.Z * RadiansPerDegree);

    /// <summary>Returns angles from 0 to 360 that <see cref="FromEuler"/> converts back to the same rotation.</summary>
    public static Vector3 ToEuler(Quaternion q)
    {
        var sinX = Math.Clamp(2 * (q.W * q.X - q.Y * q.Z), -1, 1);
        float x = MathF.Asin(sinX), y, z;
        // At 90 or -90 degrees about x, turning about y and about z has the same effect, so y stands for both.
        if (MathF.Abs(sinX) > 0.99999f)
        {
            y = MathF.Atan2(2 * (q.W * q.Y - q.X * q.Z), 1 - 2 * (q.Y * q.Y + q.Z * q.Z));
            z = 0;
        }
        else
        {
            y = MathF.Atan2(2 * (q.W * q.Y + q.X * q.Z), 1 - 2 * (q.X * q.X + q.Y * q.Y));
            z = MathF.Atan2(2 * (q.W * q.Z + q.X * q.Y), 1 - 2 * (q.X * q.X + q.Z * q.Z));
        }
        return new Vector3(Wrap(x), Wrap(y), Wrap(z));
    }

    /// <summary>Finds the rotation whose z axis points in the direction. Returns false if the direction has no length.</summary>
    public static bool TryGetLookRotation(Vector3 direction, Vector3 up, out Quaternion rotation)
    {
        rotation = Quaternion.Identity;
        if (direction.LengthSquared() < 1e-12f)
            return false;
        var z = Vector3.Normalize(direction);
        var x = Vector3.Cross(up, z);
        // The cross product is 0 if the direction is parallel to up. With y as up, any horizontal x axis fits then.
        x = x.LengthSquared() < 1e-12f ? Vector3.UnitX : Vector3.Normalize(x);
        var y = Vector3.Cross(z, x);
        rotation = Quaternion.CreateFromRotationMatrix(new Matrix4x4(
            x.X, x.Y, x.Z, 0,
            y.X, y.Y, y.Z, 0,
            z.X, z.Y, z.Z, 0,
            0, 0, 0, 1));
        return true;
    }

    private static float Wrap(float radians)
    {
        var degrees = radians / RadiansPerDegree;
        return degrees < 0 ? degrees + 360 : degrees;
    }
}
