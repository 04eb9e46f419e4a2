namespace Tovari;

public abstract partial class GUIHoverView
{
    /// <summary>Floats over the building, so high that its picture can be seen.</summary>
    public void PointAt(MapElementComponent building)
    {
        Target = building.TransCache;
        if (building.SpriteComponent?.BuildingSpriteRenderer?.Sprite is { } picture)
            Height = MathF.Max(Height, HoverViewPlacement.GetHeightOver(picture));
    }
}
