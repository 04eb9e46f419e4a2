using Tovari.Engine;

namespace Tovari;

/// <summary>For gauges that move on in steps, sixty a second: they need as long on a slow machine.</summary>
public static class Sixtieths
{
    /// <summary>How many steps this frame is worth; at least one, because a gauge that rests now and then jerks.</summary>
    public static int InFrame => Math.Max(1, (int)MathF.Round(Time.Delta * 60));
}
