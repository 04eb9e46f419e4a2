using SkiaSharp;

namespace Tovari.Content;

/// <summary>
/// Turns a head that is drawn from the front, with its centre at 0,0. Points near the centre move further than those at the edge, so that the
/// far eye gets narrower and the chin points in the direction of the turn.
/// </summary>
internal sealed class HeadTurn(float degrees)
{
    private const float HalfWidth = 78;

    /// <summary>Points above the brows move less, because the skull recedes there.</summary>
    private const float BrowY = -20;
    private const float HeadTopY = -110;

    private readonly float sine = MathF.Sin(degrees * MathF.PI / 180);
    private readonly float cosine = MathF.Cos(degrees * MathF.PI / 180);

    public SKPoint Move(SKPoint point) => Move(point, 1);

    /// <summary>Moves points behind the head, such as hair, in the opposite direction.</summary>
    public SKPoint MovePointBehindHead(SKPoint point) => Move(point, -0.5f);

    private SKPoint Move(SKPoint point, float depthFactor)
    {
        var horizontal = Math.Clamp(point.X / HalfWidth, -1, 1);
        var frontShare = Math.Clamp((point.Y - HeadTopY) / (BrowY - HeadTopY), 0.3f, 1);
        var depth = HalfWidth * MathF.Sqrt(1 - horizontal * horizontal) * frontShare * depthFactor;
        return new SKPoint(point.X * cosine + depth * sine, point.Y);
    }
}
