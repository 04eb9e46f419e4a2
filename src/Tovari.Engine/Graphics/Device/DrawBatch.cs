namespace Tovari.Engine;

/// <summary>Consecutive quads that are drawn with a single call.</summary>
public readonly record struct DrawBatch(Material Material, Texture? Texture, MaterialValues? Values, int FirstQuad, int QuadCount);
