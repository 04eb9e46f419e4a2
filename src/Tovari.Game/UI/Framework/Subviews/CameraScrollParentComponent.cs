using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>The hole in a window through which a list with its own camera is seen.</summary>
public class CameraScrollParentComponent : Component
{
    private float? wholeSheet;

    public Anchoring? TopLeftAnchor { get; set; }

    public Anchoring? BottomRightAnchor { get; set; }

    /// <summary>Hands pulls at the hole to the list.</summary>
    public DragForwarder? DragCamera { get; set; }

    /// <summary>Shows the list while a popup lies over the window.</summary>
    public TextureWidget? Picture { get; set; }

    /// <summary>Of the list that shows. It lies elsewhere, and would stand there before the window around it has faded in.</summary>
    public Panel? Contents
    {
        get;
        set
        {
            field = value;
            FollowWindow();
        }
    }

    /// <summary>Puts the corners where the window has them now, and the touch area between them.</summary>
    public void UpdateAnchors()
    {
        // What the corners are tied to may have moved too.
        SceneObject.GetComponent<Anchoring>()?.Place();
        TopLeftAnchor?.Place();
        BottomRightAnchor?.Place();
        Picture?.SceneObject.GetComponent<Anchoring>()?.Place();
        if (SceneObject.GetComponent<BoxCollider>() is { } collider && SceneObject.GetComponent<Widget>() is { } widget)
            collider.Size = new Vector3(widget.Size, collider.Size.Z);
    }

    protected override void OnLateUpdate() => FollowWindow();

    protected override void OnDisable()
    {
        // A list outlives its window by some frames.
        if (Contents.Exists())
            Contents.Alpha = 0;
    }

    private void FollowWindow()
    {
        if (Contents.Exists())
            Contents.Alpha = SceneObject.GetComponent<Widget>()?.FinalAlpha ?? 1;
    }

    /// <summary>Paper that is mostly empty looks unfinished: the sheet around the hole ends with the rows, and its upper edge stays.</summary>
    /// <param name="rows">Their height, or null for the whole sheet.</param>
    /// <returns>Whether the hole has another height now.</returns>
    public bool FitSheet(float? rows)
    {
        if (Transform.Parent?.SceneObject.GetComponent<Widget>() is not { } sheet || SceneObject.GetComponent<Widget>() is not { } hole)
            return false;
        UpdateAnchors();
        var margins = sheet.Height - hole.Height;
        wholeSheet ??= sheet.Height;
        var height = Math.Min(rows + margins ?? float.MaxValue, wholeSheet.Value);
        if (height == sheet.Height)
            return false;
        ListLengthComponent.SetLength(sheet, height);
        UpdateAnchors();
        return true;
    }
}

/// <summary>
/// Keeps an object where the view of a list's camera begins while the list stands at its start, in holes of any size.
/// </summary>
public class CameraViewAnchor : Anchoring
{
    public ScrollCamera? List { get; set; }

    public Pivot Side { get; set; } = Pivot.TopLeft;

    public Vector2 Offset { get; set; }

    public override void Place()
    {
        if (!List.Exists())
            return;
        List.SceneObject.GetComponent<CameraHole>()?.Fit();
        var (min, max) = List.View;
        Transform.LocalPosition = new Vector3(min + (max - min) * Side.ToFraction() + Offset, Transform.LocalPosition.Z);
    }
}

/// <summary>Marks lists whose items another component arranges.</summary>
public class ScrollViewPositionArrangerComponent : Component;

/// <summary>The parts of a list that its panel cuts off.</summary>
public class VKUIScrollViewComponent : VKUIElementComponentNGUI
{
    public Grid? container;
    public Panel? scrollListPanel;
    public ScrollBar? scrollBar;
    public SpriteWidget? scrollBar_Background;
    public ScrollView? scrollView;
}
