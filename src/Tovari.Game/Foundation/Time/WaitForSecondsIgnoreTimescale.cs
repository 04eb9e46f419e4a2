using Tovari.Engine;

namespace Tovari;

/// <summary>Waits for a time in real seconds, beginning with its creation.</summary>
public class WaitForSecondsIgnoreTimescale(float time) : WaitCondition
{
    private readonly float waitTime = (float)Time.RealNow + time;

    public override bool keepWaiting => (float)Time.RealNow < waitTime;
}
