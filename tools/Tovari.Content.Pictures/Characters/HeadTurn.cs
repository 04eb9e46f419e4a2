using SkiaSharp;

namespace Tovari.Content;

/// <summary>
/// Turns a head that is drawn from the front, with its middle at 0,0: what lies on its round front moves further than what lies
/// at its edge, so that the far eye gets narrower and the chin points where the eyes look.
/// </summary>
internal sealed class HeadTurn(float degrees)
{
    private const float HalfWidth = 78;

    /// <summary>Above the brows the skull falls back.</summary>
    private const float BrowHeight = -20;
    private const float TopHeight = -110;

    private readonly float sine = MathF.Sin(degrees * MathF.PI / 180);
    private readonly float cosine = MathF.Cos(degrees * MathF.PI / 180);

    public SKPoint Move(SKPoint point) => Move(point, 1);

    /// <summary>Hair behind the head goes the other way.</summary>
    public SKPoint MoveBehind(SKPoint point) => Move(point, -0.5f);

    private SKPoint Move(SKPoint point, float side)
    {
        var aside = Math.Clamp(point.X / HalfWidth, -1, 1);
        var isFront = Math.Clamp((point.Y - TopHeight) / (BrowHeight - TopHeight), 0.3f, 1);
        var depth = HalfWidth * MathF.Sqrt(1 - aside * aside) * isFront * side;
        return new SKPoint(point.X * cosine + depth * sine, point.Y);
    }
}
