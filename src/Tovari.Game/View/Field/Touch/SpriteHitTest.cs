using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Checks whether a touch is on a solid part of a picture, not on a transparent one.</summary>
internal static class SpriteHitTest
{
    public static bool IsVisibleAt(this SpriteRenderer renderer, Vector2 screenPosition)
    {
        if (renderer.Sprite is not { } picture || GameEnvironment.GetMainCamera() is not { } camera)
            return false;
        var pivot = ToScreen(Vector3.Zero);
        var (x, y) = (GetPixel(Vector3.UnitX, picture.Pivot.X * picture.Width), GetPixel(Vector3.UnitY, picture.Pivot.Y * picture.Height));
        if (x < 0 || y < 0 || x >= picture.Width || y >= picture.Height)
            return false;
        var row = picture.Y + picture.Height - 1 - y;
        // Shadows and glows are too transparent to count as solid.
        return picture.Texture.IsSolidAt(picture.X + x, row);

        Vector2 ToScreen(Vector3 localPoint)
        {
            var screenPoint = camera.WorldToScreen(renderer.Transform.LocalToWorldPoint(localPoint));
            return new Vector2(screenPoint.X, screenPoint.Y);
        }

        int GetPixel(Vector3 direction, float start)
        {
            var unit = ToScreen(direction) - pivot;
            return (int)MathF.Floor(start + Vector2.Dot(screenPosition - pivot, unit) / unit.LengthSquared() * picture.PixelsPerUnit);
        }
    }
}
