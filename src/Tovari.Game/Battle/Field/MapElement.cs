namespace Tovari;

/// <summary>What occupies a rectangle of cells on a field.</summary>
public abstract partial class MapElement : FieldElement
{
    /// <summary>The upper left cell of the rectangle.</summary>
    public int MapPosition { get; protected set; }

    public Field Field { get; protected set; } = null!;
}
