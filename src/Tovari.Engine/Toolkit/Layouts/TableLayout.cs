using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Arranges children in rows from the top. Each column is as wide as its widest child and each row as high as its highest one, as measured by
/// <see cref="Contents"/>.
/// </summary>
public class TableLayout : Layout
{
    /// <summary>Children per row; 0 for a single row.</summary>
    public int Columns { get; set; } = 1;

    /// <summary>Minimum empty space on each side of a child.</summary>
    public Vector2 Padding { get; set; }

    protected override void Place(List<Transform> children)
    {
        if (children.Count == 0)
            return;
        var columns = Columns > 0 ? Math.Min(Columns, children.Count) : children.Count;
        var (widths, heights) = (new float[columns], new float[(children.Count - 1) / columns + 1]);
        var boxes = new (Vector2 Min, Vector2 Max)[children.Count];
        for (var i = 0; i < children.Count; i++)
        {
            // Places anchored objects first. Otherwise a frame around a text would still have its old size if the text has just changed.
            Anchoring.PlaceDueAnchors(children[i].SceneObject);
            // The rectangle is stored relative to the child's position.
            var place = new Vector2(children[i].LocalPosition.X, children[i].LocalPosition.Y);
            var (min, max) = Contents.Measure(children[i].SceneObject, Transform) ?? (place, place);
            boxes[i] = (min - place, max - place);
            var size = max - min + Padding * 2;
            widths[i % columns] = Math.Max(widths[i % columns], size.X);
            heights[i / columns] = Math.Max(heights[i / columns], size.Y);
        }

        var fraction = Pivot.ToFraction();
        var corner = new Vector2(-widths.Sum() * fraction.X, heights.Sum() * (1 - fraction.Y));
        var at = corner;
        for (var i = 0; i < children.Count; i++)
        {
            Move(children[i], new Vector2(at.X + Padding.X - boxes[i].Min.X, at.Y - Padding.Y - boxes[i].Max.Y));
            at.X += widths[i % columns];
            if ((i + 1) % columns == 0)
                at = new Vector2(corner.X, at.Y - heights[i / columns]);
        }
    }
}
