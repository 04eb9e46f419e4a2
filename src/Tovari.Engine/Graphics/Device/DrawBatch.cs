namespace Tovari.Engine;

/// <summary>Neighbouring quads that are drawn in one go.</summary>
public readonly record struct DrawBatch(Material Material, Texture? Texture, MaterialValues? Values, int FirstQuad, int QuadCount);
