using System.Numerics;

namespace Tovari.Engine;

public sealed partial class ParticleEmitter
{
    private Particle[] particles = [];
    private int count;
    private ParticleRandom random;

    /// <summary>Number of seeds that were generated because <see cref="Seed"/> is 0. Makes each of them different.</summary>
    private int seedCount;

    /// <summary>The fraction of a particle that is due but not emitted yet.</summary>
    private float pendingParticleFraction;

    /// <summary>The emitter's position in the last step. Null after a start: the next step then has no path to spread particles along.</summary>
    private Vector3? lastPosition;

    public int ParticleCount => count;

    private void Restart()
    {
        PlayTime = -StartDelay;
        pendingParticleFraction = 0;
        SeedRandom();
    }

    private void SeedRandom() => random = new ParticleRandom((uint)(Seed != 0 ? Seed : InstanceId * 31 + seedCount++));

    private void Advance(float seconds)
    {
        if (!IsEnabledInScene || seconds <= 0)
            return;
        if (count > 0)
            AdvanceParticles(seconds);
        if (IsPlaying && !IsOver)
            EmitDuring(seconds);
        if (count > 0)
            Refresh();
    }

    private void AdvanceParticles(float seconds)
    {
        var down = GetGravity();
        var alive = 0;
        for (var i = 0; i < count; i++)
        {
            ref var particle = ref particles[i];
            Move(ref particle, seconds, down);
            if (particle.Age < particle.LifeSeconds)
                particles[alive++] = particle;
            else if (UsesSubEmitters && DeathEmitter.Exists())
                DeathEmitter.EmitBurstsAt(ToWorld(particle.Position), particle.Age - particle.LifeSeconds);
        }
        SetCount(alive);
    }

    private void Move(ref Particle particle, float seconds, Vector3 down)
    {
        var before = particle.Age;
        particle.Age += seconds;
        var lifeProgress = particle.Age / particle.LifeSeconds;
        particle.Velocity += down * seconds;
        particle.Position += particle.Velocity * (seconds * (SpeedOverLife?.At(lifeProgress) ?? 1));
        particle.Rotation += particle.Spin * seconds * (SpinOverLife?.At(lifeProgress) ?? 1);
        if (UsesSubEmitters && TrailEmitter.Exists())
            TrailEmitter.EmitAlongTrail(ToWorld(particle.Position), before, particle.Age);
    }

    /// <summary>Emits the particles that are due in this time. Handles each pass separately, so that none of its bursts is missed.</summary>
    private void EmitDuring(float seconds)
    {
        var offset = (lastPosition ?? Transform.Position) - Transform.Position;
        for (var remainingSeconds = seconds; remainingSeconds > 0 && !IsOver;)
        {
            var secondsInPass = Math.Min(remainingSeconds, PassSeconds - PlayTime);
            remainingSeconds -= secondsInPass;
            if (Emitting)
                EmitWithinPass(PlayTime, PlayTime + secondsInPass, remainingSeconds, offset / seconds);
            PlayTime += secondsInPass;
            if (Loop && PlayTime >= PassSeconds)
                PlayTime = 0;
        }
        lastPosition = Transform.Position;
    }

    /// <summary>
    /// Emits the particles that were due in the elapsed time, and simulates each one from its due time until now, so that the effect looks the same
    /// at any frame rate.
    /// </summary>
    /// <param name="from">The <see cref="PlayTime"/> at the start of the elapsed time; below 0 during the delay.</param>
    /// <param name="to">The <see cref="PlayTime"/> at its end.</param>
    /// <param name="secondsAgo">Seconds between <paramref name="to"/> and now.</param>
    /// <param name="offsetPerSecond">The emitter's velocity with the opposite sign, which leads back to its earlier positions.</param>
    private void EmitWithinPass(float from, float to, float secondsAgo, Vector3 offsetPerSecond)
    {
        if (to <= 0)
            return;
        var rate = Rate * (RateOverTime?.At(Math.Max(from, 0) / PassSeconds) ?? 1);
        var dueParticles = pendingParticleFraction + rate * (to - Math.Max(from, 0));
        for (var number = 1; number <= dueParticles; number++)
        {
            var age = secondsAgo + (dueParticles - number) / rate;
            Emit(age, WorldSpace ? offsetPerSecond * age : Vector3.Zero);
        }
        pendingParticleFraction = dueParticles - MathF.Floor(dueParticles);
        foreach (var burst in Bursts)
        {
            if (burst.Time >= from && burst.Time < to)
                Emit(burst.Count, secondsAgo + to - burst.Time, Vector3.Zero);
        }
    }

    /// <summary>Emits all bursts at a position in the world, for the emitter that uses this one as a sub-emitter.</summary>
    private void EmitBurstsAt(Vector3 worldPosition, float age)
    {
        foreach (var burst in Bursts)
            Emit(burst.Count, age, worldPosition - Transform.Position);
    }

    /// <summary>
    /// Emits along the path of another emitter's particle, whose age has just changed: all bursts if that particle is new, and particles at this
    /// emitter's <see cref="Rate"/>.
    /// </summary>
    private void EmitAlongTrail(Vector3 worldPosition, float startAge, float endAge)
    {
        if (startAge <= 0)
            EmitBurstsAt(worldPosition, 0);
        Emit((int)(endAge * Rate) - (int)(startAge * Rate), 0, worldPosition - Transform.Position);
    }

    private void Emit(int number, float age, Vector3 offset)
    {
        for (var i = 0; i < number; i++)
            Emit(age, offset);
    }

    /// <param name="age">Seconds since the particle should have been emitted.</param>
    /// <param name="offset">Offset from the emitter's position, in world space.</param>
    private void Emit(float age, Vector3 offset)
    {
        if (count >= Maximum || !Emitting || !IsEnabledInScene)
            return;
        if (count == particles.Length)
            Array.Resize(ref particles, Math.Clamp(count * 2, 16, Math.Max(Maximum, 16)));

        var (position, direction) = GetRandomStart();
        var color = OtherColor is { } other ? Color.Lerp(StartColor, other, random.Next()) : StartColor;
        var particle = new Particle
        {
            Position = position,
            Velocity = direction * random.Next(Speed),
            LifeSeconds = Math.Max(random.Next(Life), 0.001f),
            Size = random.Next(StartSize),
            Rotation = random.Next(Rotation) * MathF.PI / 180,
            Spin = random.Next(Spin) * MathF.PI / 180,
            Color = color,
            SpriteIndex = (int)(random.Next() * Sprites.Length),
        };
        if (WorldSpace)
        {
            particle.Position = Transform.LocalToWorldPoint(position) + offset;
            particle.Velocity = Vector3.TransformNormal(particle.Velocity, Transform.LocalToWorld);
            particle.Size *= Transform.WorldScale.X;
        }
        else if (offset != Vector3.Zero)
        {
            particle.Position = Transform.WorldToLocalPoint(Transform.LocalToWorldPoint(position) + offset);
        }
        if (age > 0)
            Move(ref particle, age, GetGravity());
        if (particle.Age >= particle.LifeSeconds)
            return;
        particles[count] = particle;
        SetCount(count + 1);
    }

    private (Vector3 Position, Vector3 Direction) GetRandomStart()
    {
        switch (Shape)
        {
            case ParticleShape.Circle:
                var place = random.NextInDisc();
                return (new Vector3(place * ShapeSize.X / 2, 0), place == Vector2.Zero ? Vector3.UnitY : new Vector3(Vector2.Normalize(place), 0));
            case ParticleShape.Cone:
                var bottom = random.NextInDisc() * ShapeSize.X / 2;
                return (new Vector3(bottom.X, 0, bottom.Y), GetRandomUpwardDirection());
            case ParticleShape.Box:
                return (new Vector3(random.Next() - 0.5f, random.Next() - 0.5f, random.Next() - 0.5f) * ShapeSize, GetRandomUpwardDirection());
            case ParticleShape.Edge:
                return (new Vector3((random.Next() - 0.5f) * ShapeSize.X, 0, 0), GetRandomUpwardDirection());
            default:
                return (Vector3.Zero, random.NextDirection());
        }
    }

    private Vector3 GetRandomUpwardDirection()
    {
        // A vector whose length is the angle between the particle's direction and the y axis, in radians.
        var tilt = random.NextInDisc() * (Angle * MathF.PI / 180);
        var (sin, cos) = MathF.SinCos(tilt.Length());
        return sin == 0 ? Vector3.UnitY : new Vector3(tilt.X / tilt.Length() * sin, cos, tilt.Y / tilt.Length() * sin);
    }

    /// <summary>
    /// Returns the acceleration by gravity in the space of the particles. It scales with the object, like the particles' speed and size.
    /// </summary>
    private Vector3 GetGravity()
    {
        var down = new Vector3(0, -Gravity, 0);
        if (Gravity == 0)
            return down;
        return WorldSpace ? down * Transform.WorldScale.Y : Vector3.Transform(down, Quaternion.Inverse(Transform.Rotation));
    }

    private Vector3 ToWorld(Vector3 position) => WorldSpace ? position : Transform.LocalToWorldPoint(position);

    /// <summary>Sets the number of particles. An emitter is drawn only while it has any.</summary>
    private void SetCount(int value)
    {
        if (count == 0 && value > 0)
        {
            StartDrawing();
            // Needed for sub-emitters, on which Play has no effect.
            StartUpdates();
        }
        else if (count > 0 && value == 0)
        {
            StopDrawing();
        }
        count = value;
    }
}
