namespace Tovari.Content;

/// <summary>A string that comes to rest: each of its points settles between itself and the next one, time and again.</summary>
internal sealed class PluckedString
{
    private const int Points = 64;

    private const float Liveliness = 0.499f;

    private readonly float[] wire = new float[Points];

    /// <summary>Points that pass by in one sample. They go round once in a wave; settling saves half a point.</summary>
    private readonly double speed;

    private double position;
    private int at;
    private float before;
    private float after;

    public PluckedString(float pitch, int rate, Random noise)
    {
        speed = (Points - 0.5) * pitch / rate;
        for (var i = 0; i < Points; i++)
            wire[i] = noise.NextSingle() * 2 - 1;
        // A finger is softer than noise.
        for (var i = 0; i < Points; i++)
            wire[i] = (wire[i] + wire[(i + 1) % Points] + wire[(i + 2) % Points]) / 3;
        // It swings about its own rest: a string that was pulled aside as a whole would thump.
        var rest = wire.Average();
        for (var i = 0; i < Points; i++)
            wire[i] -= rest;
    }

    public float Next()
    {
        for (position += speed; position >= 1; position--)
        {
            before = after;
            after = wire[at];
            wire[at] = (wire[at] + wire[(at + 1) % Points]) * Liveliness;
            at = (at + 1) % Points;
        }
        return before + (after - before) * (float)position;
    }
}
