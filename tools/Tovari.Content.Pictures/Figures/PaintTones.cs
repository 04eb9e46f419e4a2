using System.Numerics;

namespace Tovari.Content;

/// <summary>A paint with its tones as vectors, for calculations.</summary>
/// <param name="IsLuminous">Whether the paint glows, so that shade doesn't darken it.</param>
internal sealed record PaintTones(Paint Paint, bool IsLuminous = false)
{
    public Vector3 Value { get; } = ToVector(Paint);

    public Vector3 Light { get; } = ToVector(Paint.Light);

    public Vector3 Shade { get; } = ToVector(IsLuminous ? Paint : Paint.Shade);

    public Vector3 Line { get; } = ToVector(Paint.Line);

    private static Vector3 ToVector(Paint paint) => new(paint.Base.R, paint.Base.G, paint.Base.B);
}
