namespace Tovari.Engine;

/// <summary>What quads are drawn with. Neighbours that look alike are drawn in one go.</summary>
internal readonly struct Look(Material? material, Texture? texture, MaterialValues? values)
{
    public readonly Material? Material = material;
    public readonly Texture? Texture = texture;
    public readonly MaterialValues? Values = values;

    public bool IsSame(in Look other) => Material == other.Material && Texture == other.Texture && Values == other.Values;

    public bool IsLike(in Look other)
        => Material == other.Material && Texture == other.Texture
            && (Values == other.Values || MaterialValues.AreEqual(Values, other.Values));
}
