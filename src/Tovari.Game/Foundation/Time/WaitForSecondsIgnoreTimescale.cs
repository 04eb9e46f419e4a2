using Tovari.Engine;

namespace Tovari;

/// <summary>Waits for some seconds of real time, counted from the creation of this object.</summary>
public class WaitForSecondsIgnoreTimescale(float time) : WaitCondition
{
    private readonly float waitTime = (float)Time.RealNow + time;

    public override bool keepWaiting => (float)Time.RealNow < waitTime;
}
