namespace Tovari.Engine;

/// <summary>The material, texture and values of quads. Consecutive quads with the same look are drawn in one batch.</summary>
internal readonly struct Look(Material? material, Texture? texture, MaterialValues? values)
{
    public readonly Material? Material = material;
    public readonly Texture? Texture = texture;
    public readonly MaterialValues? Values = values;

    public bool HasSameReferences(in Look other) => Material == other.Material && Texture == other.Texture && Values == other.Values;

    public bool CanShareBatch(in Look other)
        => Material == other.Material && Texture == other.Texture
            && (Values == other.Values || MaterialValues.AreEqual(Values, other.Values));
}
