namespace Tovari.Engine;

/// <summary>Where particles begin and which way they fly, in the emitter's own space.</summary>
public enum ParticleShape
{
    /// <summary>From the emitter's place in all directions.</summary>
    Point,

    /// <summary>From a disc that faces along z, outwards within its plane. The size's x is its diameter.</summary>
    Circle,

    /// <summary>From a lying disc upwards, spread by the angle. The size's x is its diameter.</summary>
    Cone,

    /// <summary>From anywhere inside the size upwards, spread by the angle.</summary>
    Box,

    /// <summary>From a line along x upwards, spread by the angle.</summary>
    Edge,
}
