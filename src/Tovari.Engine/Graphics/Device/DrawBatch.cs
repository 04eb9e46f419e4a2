namespace Tovari.Engine;

/// <summary>Consecutive quads that are drawn with the same material, texture and values.</summary>
public readonly record struct DrawBatch(Material Material, Texture? Texture, MaterialValues? Values, int FirstQuad, int QuadCount);
