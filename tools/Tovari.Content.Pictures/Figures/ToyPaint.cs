using System.Numerics;

namespace Tovari.Content;

/// <summary>A paint with its tones as numbers to reckon with.</summary>
/// <param name="Glows">Nothing shades it.</param>
internal sealed record ToyPaint(Paint Paint, bool Glows = false)
{
    public Vector3 Value { get; } = ToVector(Paint);

    public Vector3 Light { get; } = ToVector(Paint.Light);

    public Vector3 Shade { get; } = ToVector(Glows ? Paint : Paint.Shade);

    public Vector3 Line { get; } = ToVector(Paint.Line);

    private static Vector3 ToVector(Paint paint) => new(paint.Base.R, paint.Base.G, paint.Base.B);
}
