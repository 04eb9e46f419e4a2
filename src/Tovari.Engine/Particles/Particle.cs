using System.Numerics;

namespace Tovari.Engine;

internal struct Particle
{
    public Vector3 Position;
    public Vector3 Velocity;
    public float Age;
    public float LifeSeconds;
    public float Size;

    /// <summary>Radians, counterclockwise.</summary>
    public float Rotation;

    /// <summary>Radians per second, counterclockwise.</summary>
    public float Spin;
    public Color Color;

    /// <summary>Index of its sprite if <see cref="ParticleEmitter.MixesSprites"/> is set.</summary>
    public int SpriteIndex;
}
