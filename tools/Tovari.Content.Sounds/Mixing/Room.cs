namespace Tovari.Content;

/// <summary>
/// The walls around the players: eight ways through the room, each of which gives all others back a part of what it brings,
/// until the wood has swallowed it.
/// </summary>
internal sealed class Room
{
    private const int Ways = 8;

    /// <summary>Samples by which the air moves: without it long tones would ring like a spring.</summary>
    private const int Sway = 8;

    /// <summary>How much of the high pitches the walls swallow each time.</summary>
    private const float Softness = 0.35f;

    /// <summary>Samples of each way. They have no common divisor, or the room would sing.</summary>
    private static readonly int[] lengths = [1153, 1399, 1667, 1949, 2251, 2579, 2903, 3271];

    /// <summary>Rough walls: one clap becomes many.</summary>
    private static readonly int[] scatter = [113, 229, 347, 521];

    private readonly float[][] ways = [.. lengths.Select(static length => new float[length + Sway + 2])];
    private readonly int[] places = new int[Ways];
    private readonly float[] kept = new float[Ways];
    private readonly float[] damped = new float[Ways];
    private readonly float[] back = new float[Ways];
    private readonly Scatter[] left = [.. scatter.Select(static length => new Scatter(length))];
    private readonly Scatter[] right = [.. scatter.Select(static length => new Scatter(length + 37))];

    /// <param name="seconds">Until nothing is heard any more.</param>
    private Room(float seconds)
    {
        for (var i = 0; i < Ways; i++)
            kept[i] = MathF.Pow(0.001f, lengths[i] / (seconds * Recording.Rate));
    }

    /// <summary>Leaves of a recording what the walls give back. One that goes round sounds on from its own end.</summary>
    public static Recording Answer(Recording played, float seconds)
    {
        var (frames, left, right) = (played.Frames, played.Channels[0], played.Channels[^1]);
        var room = new Room(seconds);
        for (var i = played.GoesRound ? -Math.Min((int)(seconds * Recording.Rate), frames) : 0; i < frames; i++)
        {
            var at = i < 0 ? i + frames : i;
            var (first, last) = room.Next(left[at], right[at], (double)i / frames);
            if (i >= 0)
                (left[at], right[at]) = left == right ? ((first + last) / 2, (first + last) / 2) : (first, last);
        }
        return played;
    }

    /// <param name="turn">Goes once round with the recording, so that the air at its end moves as at its start.</param>
    private (float Left, float Right) Next(float inLeft, float inRight, double turn)
    {
        foreach (var wall in left)
            inLeft = wall.Next(inLeft);
        foreach (var wall in right)
            inRight = wall.Next(inRight);
        var sum = 0f;
        for (var i = 0; i < Ways; i++)
        {
            var way = ways[i];
            var sway = Sway / 2f * (1 + Swing(turn * (17 + 3 * i)));
            var whole = (int)sway;
            var at = places[i] - lengths[i] - whole;
            if (at < 0)
                at += way.Length;
            var sample = way[at] + (way[at == 0 ? way.Length - 1 : at - 1] - way[at]) * (sway - whole);
            damped[i] = sample + (damped[i] - sample) * Softness;
            back[i] = damped[i] * kept[i];
            sum += back[i];
        }
        var (outLeft, outRight) = (0f, 0f);
        for (var i = 0; i < Ways; i++)
        {
            var isLeft = i % 2 == 0;
            ways[i][places[i]] = (isLeft ? inLeft : inRight) + back[i] - sum * (2f / Ways);
            if (++places[i] == ways[i].Length)
                places[i] = 0;
            var sign = i % 4 < 2 ? 1 : -1;
            if (isLeft)
                outLeft += back[i] * sign;
            else
                outRight += back[i] * sign;
        }
        return (outLeft / 2, outRight / 2);
    }

    /// <summary>Nearly a sine, and much cheaper.</summary>
    private static float Swing(double turn)
    {
        var x = (float)(turn - Math.Floor(turn)) * 2 - 1;
        return 4 * x * (1 - MathF.Abs(x));
    }

    private sealed class Scatter(int length)
    {
        private const float Share = 0.6f;

        private readonly float[] line = new float[length];
        private int at;

        public float Next(float sample)
        {
            var late = line[at];
            var now = sample - late * Share;
            line[at] = now;
            if (++at == length)
                at = 0;
            return late + now * Share;
        }
    }
}
