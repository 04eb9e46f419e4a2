namespace Tovari.Engine;

/// <summary>The positions where particles begin and the directions in which they fly, in the emitter's own space.</summary>
public enum ParticleShape
{
    /// <summary>From the emitter's position in all directions.</summary>
    Point,

    /// <summary>From a disc in the x-y plane, outwards within that plane. Its diameter is the x of <see cref="ParticleEmitter.ShapeSize"/>.</summary>
    Circle,

    /// <summary>
    /// From a horizontal disc upwards, deviating by up to <see cref="ParticleEmitter.Angle"/>. The disc's diameter is the x of
    /// <see cref="ParticleEmitter.ShapeSize"/>.
    /// </summary>
    Cone,

    /// <summary>From anywhere inside a box upwards, deviating by up to <see cref="ParticleEmitter.Angle"/>.</summary>
    Box,

    /// <summary>From a line along x upwards, deviating by up to <see cref="ParticleEmitter.Angle"/>.</summary>
    Edge,
}
