using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// Sends out small pictures: fire, smoke, sparks. Sorted as any renderer; all changes count at once for particles that
/// begin later. Without particles it costs next to nothing.
/// </summary>
public sealed partial class ParticleEmitter : Renderer, IDrawable
{
    private static readonly Material Glow = new(Shader.Plain) { Name = "Glow", Additive = true };

    /// <summary>One picture, or several from one atlas that each particle runs through during its life.</summary>
    public Sprite[] Sprites { get; set; } = [];

    /// <summary>Each particle keeps one of the sprites, chosen by chance.</summary>
    public bool MixesSprites { get; set; }

    /// <summary>Brightens what lies behind instead of covering it.</summary>
    public bool Glows
    {
        get => Material == Glow;
        set => Material = value ? Glow : null;
    }

    /// <summary>Switches new particles off and on; the others live on.</summary>
    public bool Emitting
    {
        get;
        set
        {
            field = value;
            if (value && IsPlaying)
                Wake();
        }
    } = true;

    /// <summary>Particles a second; with <see cref="RateOverTime"/> the most of it.</summary>
    public float Rate { get; set; }

    /// <summary>A share of the rate, from 0 to 1 for the whole duration.</summary>
    public Curve? RateOverTime { get; set; }

    public ParticleBurst[] Bursts { get; set; } = [];

    /// <summary>No more particles than these at a time.</summary>
    public int Maximum { get; set; } = 1000;

    public ParticleShape Shape { get; set; }

    public Vector3 ShapeSize { get; set; }

    /// <summary>How far the directions of a cone, box or edge turn away from its own, in degrees.</summary>
    public float Angle { get; set; }

    /// <summary>Seconds.</summary>
    public RandomRange Life { get; set; } = 1;

    /// <summary>Units a second at the start.</summary>
    public RandomRange Speed { get; set; } = 1;

    /// <summary>A factor for the speed, from 0 to 1 for the whole life. So are the other curves over life.</summary>
    public Curve? SpeedOverLife { get; set; }

    /// <summary>Units a second by which the fall grows each second; below 0 particles rise.</summary>
    public float Gravity { get; set; }

    /// <summary>The longer side of the picture, in units.</summary>
    public RandomRange StartSize { get; set; } = 1;

    public Curve? SizeOverLife { get; set; }

    public Color StartColor { get; set; } = Color.White;

    /// <summary>When set, particles start anywhere between this and the start colour.</summary>
    public Color? OtherColor { get; set; }

    public Gradient? ColorOverLife { get; set; }

    /// <summary>Degrees at the start, counterclockwise.</summary>
    public RandomRange Rotation { get; set; }

    /// <summary>Degrees a second.</summary>
    public RandomRange Spin { get; set; }

    public Curve? SpinOverLife { get; set; }

    /// <summary>Particles stay in the world where they began instead of moving with the object.</summary>
    public bool WorldSpace { get; set; }

    /// <summary>Pictures lie in the object's own plane instead of facing the camera.</summary>
    public bool Flat { get; set; }

    /// <summary>The right side of a picture points where its particle flies.</summary>
    public bool PointsAhead { get; set; }

    /// <summary>Seconds of one pass.</summary>
    public float Duration { get; set; } = 1;

    public bool Loop { get; set; }

    /// <summary>Seconds before the first pass.</summary>
    public float StartDelay { get; set; }

    public bool PlayOnEnable { get; set; } = true;

    public bool IgnoreTimeScale { get; set; }

    public ParticleEnd AtEnd { get; set; }

    /// <summary>0 for another course each time; any other number for always the same.</summary>
    public int Seed { get; set; }

    /// <summary>
    /// Follows each particle: its bursts come where the particle begins, its rate along the way. An emitter that serves
    /// another doesn't emit by itself.
    /// </summary>
    public ParticleEmitter? TrailEmitter { get; set => field = Employ(value); }

    /// <summary>Its bursts come where a particle ends.</summary>
    public ParticleEmitter? DeathEmitter { get; set => field = Employ(value); }

    /// <summary>Switches both off and on.</summary>
    public bool HasSubEmitters { get; set; } = true;

    private static ParticleEmitter? Employ(ParticleEmitter? emitter)
    {
        if (emitter != null)
            emitter.serves = true;
        return emitter;
    }
}
