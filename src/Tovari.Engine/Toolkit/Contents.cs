using System.Numerics;

namespace Tovari.Engine;

/// <summary>Measures the space that an object and its children occupy.</summary>
public static class Contents
{
    /// <summary>
    /// Returns the rectangle around all widgets on the object and its active children, in the local coordinates of <paramref name="frame"/>; null if
    /// there are none. Includes disabled widgets, because lists disable those that are out of sight. Of a clipped panel only the visible rectangle
    /// counts.
    /// </summary>
    public static (Vector2 Min, Vector2 Max)? Measure(SceneObject it, Transform frame)
    {
        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        Measure(it, frame.WorldToLocal, ref min, ref max);
        return min.X <= max.X ? (min, max) : null;
    }

    private static void Measure(SceneObject it, in Matrix4x4 toFrame, ref Vector2 min, ref Vector2 max)
    {
        Area? area = it.GetComponent<Panel>() is { Clips: true } panel ? panel : it.GetComponent<Widget>();
        if (area != null)
        {
            Span<Vector3> corners = stackalloc Vector3[4];
            area.GetWorldCorners(corners);
            foreach (var corner in corners)
            {
                var point = Vector3.Transform(corner, toFrame);
                (min, max) = (Vector2.Min(min, new Vector2(point.X, point.Y)), Vector2.Max(max, new Vector2(point.X, point.Y)));
            }
        }
        if (area is Panel)
            return;
        foreach (var child in it.Transform.Children)
        {
            if (child.SceneObject.ActiveSelf)
                Measure(child.SceneObject, toFrame, ref min, ref max);
        }
    }
}
