using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>The hole in a window through which the player sees a list that has its own camera.</summary>
public class CameraScrollParentComponent : Component
{
    /// <summary>Original height of the sheet of paper behind the list; null until <see cref="FitSheetToRows"/> has stored it.</summary>
    private float? fullSheetHeight;

    public Anchoring? TopLeftAnchor { get; set; }

    public Anchoring? BottomRightAnchor { get; set; }

    /// <summary>Forwards drags to the list, so that they scroll it.</summary>
    public DragForwarder? DragCamera { get; set; }

    /// <summary>Shows the list as a texture while a popup covers the window.</summary>
    public TextureWidget? Picture { get; set; }

    /// <summary>The panel of the visible list. It isn't a child of the window, so the window's alpha is copied to it in each frame.</summary>
    public Panel? Contents
    {
        get;
        set
        {
            field = value;
            CopyWindowAlpha();
        }
    }

    /// <summary>Adapts the object's position and touch area to the current layout of the window.</summary>
    public void UpdateAnchors()
    {
        // This object must be placed first, because the others are anchored to it.
        SceneObject.GetComponent<Anchoring>()?.Place();
        TopLeftAnchor?.Place();
        BottomRightAnchor?.Place();
        Picture?.SceneObject.GetComponent<Anchoring>()?.Place();
        if (SceneObject.GetComponent<BoxCollider>() is { } collider && SceneObject.GetComponent<Widget>() is { } widget)
            collider.Size = new Vector3(widget.Size, collider.Size.Z);
    }

    protected override void OnLateUpdate() => CopyWindowAlpha();

    protected override void OnDisable()
    {
        // Hides the list, because it still exists for some frames after its window has closed.
        if (Contents.Exists())
            Contents.Alpha = 0;
    }

    private void CopyWindowAlpha()
    {
        if (Contents.Exists())
            Contents.Alpha = SceneObject.GetComponent<Widget>()?.FinalAlpha ?? 1;
    }

    /// <summary>
    /// Shortens the sheet of paper behind the list to the height of the rows, because a mostly empty sheet looks unfinished. The upper edge of the
    /// sheet stays in place.
    /// </summary>
    /// <param name="rowsHeight">Total height of the rows and their margins; null for the full height of the sheet.</param>
    /// <returns>Whether the height has changed.</returns>
    public bool FitSheetToRows(float? rowsHeight)
    {
        if (Transform.Parent?.SceneObject.GetComponent<Widget>() is not { } sheet || SceneObject.GetComponent<Widget>() is not { } hole)
            return false;
        UpdateAnchors();
        var margins = sheet.Height - hole.Height;
        fullSheetHeight ??= sheet.Height;
        var height = Math.Min(rowsHeight + margins ?? float.MaxValue, fullSheetHeight.Value);
        if (height == sheet.Height)
            return false;
        ListLengthComponent.SetHeight(sheet, height);
        UpdateAnchors();
        return true;
    }
}

/// <summary>Places an object at an edge or corner of the area that is visible while the list is scrolled to its start.</summary>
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

/// <summary>Has no effect. Neither code nor templates use it.</summary>
public class ScrollViewPositionArrangerComponent : Component;

/// <summary>References to the parts of a list that is clipped by its panel.</summary>
public class VKUIScrollViewComponent : VKUIElementComponentNGUI
{
    public Grid? container;
    public Panel? scrollListPanel;
    public ScrollBar? scrollBar;
    public SpriteWidget? scrollBar_Background;
    public ScrollView? scrollView;
}
