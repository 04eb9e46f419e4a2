using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Shortens a clipped list and the sheet of paper behind it to the height of the rows, because a mostly empty sheet looks unfinished. The height
/// doesn't change when rows are removed, so that nothing moves under the player's finger.
/// </summary>
public sealed class ListLengthComponent : Component
{
    /// <summary>Total margin above and below the rows.</summary>
    private const float TotalMargin = 12;

    private Panel panel = null!;
    private float fullHeight;
    private int highestRowCount;

    public Widget? Sheet { get; set; }

    /// <summary>Sets the height of the sheet, but keeps its upper edge in place.</summary>
    internal static void SetHeight(Widget sheet, float height)
    {
        sheet.Transform.LocalPosition += new Vector3(0, (sheet.Height - height) * (1 - sheet.Pivot.ToFraction().Y), 0);
        sheet.Height = height;
    }

    protected override void OnStart()
    {
        panel = SceneObject.GetComponent<Panel>()!;
        fullHeight = panel.ClipSize.Y;
        UpdateHeight();
    }

    /// <summary>Updates the height in the frame in which rows are added. Otherwise the sheet would be drawn once at full height.</summary>
    protected override void OnLateUpdate() => UpdateHeight();

    private void UpdateHeight()
    {
        var count = 0;
        foreach (var grid in Transform.Children)
            count += grid.Children.Count;
        if (count <= highestRowCount)
            return;
        var height = Transform.Children.Sum(grid => Contents.Measure(grid.SceneObject, Transform) is var (min, max) ? max.Y - min.Y : 0);
        if (height == 0)
            return;
        highestRowCount = count;
        var difference = panel.ClipSize.Y - Math.Min(height + TotalMargin, fullHeight);
        panel.ClipSize -= new Vector2(0, difference);
        panel.ClipOffset += new Vector2(0, difference / 2);
        if (Sheet != null)
            SetHeight(Sheet, Sheet.Height - difference);
    }
}
