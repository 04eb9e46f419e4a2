using System.Numerics;

namespace Tovari.Engine;

/// <summary>What a renderer shows, and all that a camera must know to place it, good until the renderer changes.</summary>
internal struct RestingShape
{
    public Quads? Quads;
    public long Version;
    public DrawKey Key;
    public Vector4 Sphere;
    public Vector3 Anchor;
    public int LayerMask;
}
