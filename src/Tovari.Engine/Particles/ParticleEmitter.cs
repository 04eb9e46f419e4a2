using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Emits small pictures for fire, smoke or sparks. Changing settings for the start of a particle, such as <see cref="Speed"/>, doesn't affect
/// existing particles. An emitter without particles isn't drawn.
/// </summary>
public sealed partial class ParticleEmitter : Renderer, IDrawable
{
    private static readonly Material GlowMaterial = new(Shader.Plain) { Name = "Glow", Additive = true };

    /// <summary>Pictures from one texture. Each particle shows them in turn during its life, or only one with <see cref="MixesSprites"/>.</summary>
    public Sprite[] Sprites { get; set; } = [];

    /// <summary>Whether each particle keeps one of the sprites, selected at random.</summary>
    public bool MixesSprites { get; set; }

    /// <summary>Whether particles brighten the background instead of covering it.</summary>
    public bool Glows
    {
        get => Material == GlowMaterial;
        set => Material = value ? GlowMaterial : null;
    }

    /// <summary>If false, no new particles are emitted, even while the emitter is playing. Existing particles aren't affected.</summary>
    public bool Emitting
    {
        get;
        set
        {
            field = value;
            if (value && IsPlaying)
                StartUpdates();
        }
    } = true;

    /// <summary>Particles per second.</summary>
    public float Rate { get; set; }

    /// <summary>Factor for <see cref="Rate"/>. The curve's time goes from 0 to 1 during <see cref="Duration"/>.</summary>
    public Curve? RateOverTime { get; set; }

    public ParticleBurst[] Bursts { get; set; } = [];

    /// <summary>Maximum number of particles at a time.</summary>
    public int Maximum { get; set; } = 1000;

    public ParticleShape Shape { get; set; }

    /// <summary>The size of a box. For circles and cones, x is the diameter; for edges, the length. Points ignore it.</summary>
    public Vector3 ShapeSize { get; set; }

    /// <summary>Maximum angle between a particle's initial direction and the y axis, in degrees. Only for cones, boxes and edges.</summary>
    public float Angle { get; set; }

    /// <summary>Life of each particle, in seconds.</summary>
    public RandomRange Life { get; set; } = 1;

    /// <summary>Units a second at the start.</summary>
    public RandomRange Speed { get; set; } = 1;

    /// <summary>Factor for the speed. In this and the other curves over life, time goes from 0 to 1 during a particle's life.</summary>
    public Curve? SpeedOverLife { get; set; }

    /// <summary>Downward acceleration, in units per second squared. Negative values make particles rise.</summary>
    public float Gravity { get; set; }

    /// <summary>The longer side of the picture, in units.</summary>
    public RandomRange StartSize { get; set; } = 1;

    public Curve? SizeOverLife { get; set; }

    public Color StartColor { get; set; } = Color.White;

    /// <summary>If set, each particle starts with a random colour between <see cref="StartColor"/> and this one.</summary>
    public Color? OtherColor { get; set; }

    public Gradient? ColorOverLife { get; set; }

    /// <summary>Degrees at the start, counterclockwise.</summary>
    public RandomRange Rotation { get; set; }

    /// <summary>Degrees a second.</summary>
    public RandomRange Spin { get; set; }

    public Curve? SpinOverLife { get; set; }

    /// <summary>Whether particles ignore later movements of the object instead of moving with it.</summary>
    public bool WorldSpace { get; set; }

    /// <summary>Whether pictures are parallel to the object's x-y plane instead of facing the camera.</summary>
    public bool Flat { get; set; }

    /// <summary>Whether the right side of each picture points in the particle's direction of movement.</summary>
    public bool PointsAhead { get; set; }

    /// <summary>Length of a pass, in seconds: the time after which emission ends or, with <see cref="Loop"/>, starts again.</summary>
    public float Duration { get; set; } = 1;

    public bool Loop { get; set; }

    /// <summary>Seconds before the first pass.</summary>
    public float StartDelay { get; set; }

    public bool PlayOnEnable { get; set; } = true;

    public bool IgnoreTimeScale { get; set; }

    /// <summary>The action on the object when this emitter and all emitters below it have finished.</summary>
    public ParticleEnd AtEnd { get; set; }

    /// <summary>Seed of the random numbers. With 0, the particles are different after each start; with any other number, always the same.</summary>
    public int Seed { get; set; }

    /// <summary>
    /// The emitter that follows each particle: it emits its bursts where the particle begins, then particles at its own rate along the path. An
    /// emitter that is used as a sub-emitter doesn't emit on its own.
    /// </summary>
    public ParticleEmitter? TrailEmitter { get; set => field = MarkAsSubEmitter(value); }

    /// <summary>The emitter that emits its bursts where a particle ends.</summary>
    public ParticleEmitter? DeathEmitter { get; set => field = MarkAsSubEmitter(value); }

    /// <summary>Whether <see cref="TrailEmitter"/> and <see cref="DeathEmitter"/> are used.</summary>
    public bool UsesSubEmitters { get; set; } = true;

    private static ParticleEmitter? MarkAsSubEmitter(ParticleEmitter? emitter)
    {
        if (emitter != null)
            emitter.isSubEmitter = true;
        return emitter;
    }
}
