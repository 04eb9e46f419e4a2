namespace Tovari;

public abstract partial class GUIHoverView
{
    /// <summary>Places the view above the building, high enough that only its tip overlaps the picture.</summary>
    public void PlaceAbove(MapElementComponent building)
    {
        Target = building.TransCache;
        if (building.SpriteComponent?.BuildingSpriteRenderer?.Sprite is { } picture)
            Height = MathF.Max(Height, HoverViewPlacement.GetHeightAbove(picture));
    }
}
