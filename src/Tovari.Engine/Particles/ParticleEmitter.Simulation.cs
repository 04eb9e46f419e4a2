using System.Numerics;

namespace Tovari.Engine;

public sealed partial class ParticleEmitter
{
    private Particle[] particles = [];
    private int count;
    private ParticleRandom random;
    private int passes;

    /// <summary>The part of the next particle that the rate has already brought.</summary>
    private float owed;

    /// <summary>Null until the first step, which spreads nothing along a way.</summary>
    private Vector3? lastPlace;

    public int ParticleCount => count;

    private void Restart()
    {
        PlayTime = -StartDelay;
        owed = 0;
        Shuffle();
    }

    private void Shuffle() => random = new ParticleRandom((uint)(Seed != 0 ? Seed : InstanceId * 31 + passes++));

    private void Advance(float seconds)
    {
        if (!IsRunning || seconds <= 0)
            return;
        if (count > 0)
            Age(seconds);
        if (IsPlaying && !IsOver)
            EmitDuring(seconds);
        if (count > 0)
            Refresh();
    }

    private void Age(float seconds)
    {
        var down = Down();
        var alive = 0;
        for (var i = 0; i < count; i++)
        {
            ref var particle = ref particles[i];
            Move(ref particle, seconds, down);
            if (particle.Age < particle.Life)
                particles[alive++] = particle;
            else if (HasSubEmitters && DeathEmitter.Exists())
                DeathEmitter.BurstAt(ToWorld(particle.Position), particle.Age - particle.Life);
        }
        SetCount(alive);
    }

    private void Move(ref Particle particle, float seconds, Vector3 down)
    {
        var before = particle.Age;
        particle.Age += seconds;
        var share = particle.Age / particle.Life;
        particle.Velocity += down * seconds;
        particle.Position += particle.Velocity * (seconds * (SpeedOverLife?.At(share) ?? 1));
        particle.Rotation += particle.Spin * seconds * (SpinOverLife?.At(share) ?? 1);
        if (HasSubEmitters && TrailEmitter.Exists())
            TrailEmitter.FollowTo(ToWorld(particle.Position), before, particle.Age);
    }

    /// <summary>Pass by pass, so that a loop begins with its bursts again.</summary>
    private void EmitDuring(float seconds)
    {
        var way = (lastPlace ?? Transform.Position) - Transform.Position;
        for (var left = seconds; left > 0 && !IsOver;)
        {
            var part = Math.Min(left, PassLength - PlayTime);
            left -= part;
            if (Emitting)
                EmitWithin(PlayTime, PlayTime + part, left, way / seconds);
            PlayTime += part;
            if (Loop && PlayTime >= PassLength)
                PlayTime = 0;
        }
        lastPlace = Transform.Position;
    }

    /// <summary>Particles begin spread over the time and the way that lie behind, whatever the frame rate.</summary>
    /// <param name="later">Seconds that have passed since the end of this time.</param>
    /// <param name="way">Back to where the emitter was a second ago.</param>
    private void EmitWithin(float from, float to, float later, Vector3 way)
    {
        if (to <= 0)
            return;
        var rate = Rate * (RateOverTime?.At(Math.Max(from, 0) / PassLength) ?? 1);
        var next = owed + rate * (to - Math.Max(from, 0));
        for (var number = 1; number <= next; number++)
        {
            var age = later + (next - number) / rate;
            Emit(age, WorldSpace ? way * age : Vector3.Zero);
        }
        owed = next - MathF.Floor(next);
        foreach (var burst in Bursts)
        {
            if (burst.Time >= from && burst.Time < to)
                Emit(burst.Count, later + to - burst.Time, Vector3.Zero);
        }
    }

    /// <summary>All bursts at a place of the world, for an emitter that this one serves.</summary>
    private void BurstAt(Vector3 place, float age)
    {
        foreach (var burst in Bursts)
            Emit(burst.Count, age, place - Transform.Position);
    }

    /// <summary>What the rate brings along the way of another emitter's particle between two of its ages.</summary>
    private void FollowTo(Vector3 place, float from, float to)
    {
        if (from <= 0)
            BurstAt(place, 0);
        Emit((int)(to * Rate) - (int)(from * Rate), 0, place - Transform.Position);
    }

    private void Emit(int number, float age, Vector3 offset)
    {
        for (var i = 0; i < number; i++)
            Emit(age, offset);
    }

    /// <param name="age">Seconds that have passed since it should have begun.</param>
    /// <param name="offset">From the emitter's place, in the world.</param>
    private void Emit(float age, Vector3 offset)
    {
        if (count >= Maximum || !Emitting || !IsRunning)
            return;
        if (count == particles.Length)
            Array.Resize(ref particles, Math.Clamp(count * 2, 16, Math.Max(Maximum, 16)));

        var (position, direction) = Aim();
        var color = OtherColor is { } other ? Color.Lerp(StartColor, other, random.Next()) : StartColor;
        var particle = new Particle
        {
            Position = position,
            Velocity = direction * random.Next(Speed),
            Life = Math.Max(random.Next(Life), 0.001f),
            Size = random.Next(StartSize),
            Rotation = random.Next(Rotation) * MathF.PI / 180,
            Spin = random.Next(Spin) * MathF.PI / 180,
            Color = color,
            Sprite = (int)(random.Next() * Sprites.Length),
        };
        if (WorldSpace)
        {
            particle.Position = Transform.TransformPoint(position) + offset;
            particle.Velocity = Vector3.TransformNormal(particle.Velocity, Transform.LocalToWorld);
            particle.Size *= Transform.WorldScale.X;
        }
        else if (offset != Vector3.Zero)
        {
            particle.Position = Transform.InverseTransformPoint(Transform.TransformPoint(position) + offset);
        }
        if (age > 0)
            Move(ref particle, age, Down());
        if (particle.Age >= particle.Life)
            return;
        particles[count] = particle;
        SetCount(count + 1);
    }

    private (Vector3 Position, Vector3 Direction) Aim()
    {
        switch (Shape)
        {
            case ParticleShape.Circle:
                var place = random.InDisc();
                return (new Vector3(place * ShapeSize.X / 2, 0), place == Vector2.Zero ? Vector3.UnitY : new Vector3(Vector2.Normalize(place), 0));
            case ParticleShape.Cone:
                var bottom = random.InDisc() * ShapeSize.X / 2;
                return (new Vector3(bottom.X, 0, bottom.Y), Upwards());
            case ParticleShape.Box:
                return (new Vector3(random.Next() - 0.5f, random.Next() - 0.5f, random.Next() - 0.5f) * ShapeSize, Upwards());
            case ParticleShape.Edge:
                return (new Vector3((random.Next() - 0.5f) * ShapeSize.X, 0, 0), Upwards());
            default:
                return (Vector3.Zero, random.Direction());
        }
    }

    private Vector3 Upwards()
    {
        var turned = random.InDisc() * (Angle * MathF.PI / 180);
        var (sin, cos) = MathF.SinCos(turned.Length());
        return sin == 0 ? Vector3.UnitY : new Vector3(turned.X / turned.Length() * sin, cos, turned.Y / turned.Length() * sin);
    }

    /// <summary>What gravity adds to a speed each second, in the space of the particles. As all else it grows with the object.</summary>
    private Vector3 Down()
    {
        var down = new Vector3(0, -Gravity, 0);
        if (Gravity == 0)
            return down;
        return WorldSpace ? down * Transform.WorldScale.Y : Vector3.Transform(down, Quaternion.Inverse(Transform.Rotation));
    }

    private Vector3 ToWorld(Vector3 position) => WorldSpace ? position : Transform.TransformPoint(position);

    /// <summary>Only an emitter with particles takes part in drawing.</summary>
    private void SetCount(int value)
    {
        if (count == 0 && value > 0)
        {
            Appear();
            Wake();
        }
        else if (count > 0 && value == 0)
        {
            Vanish();
        }
        count = value;
    }
}
