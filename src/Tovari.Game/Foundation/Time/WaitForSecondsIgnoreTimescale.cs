using Tovari.Engine;

namespace Tovari;

/// <summary>A wait in real seconds, from its making on.</summary>
public class WaitForSecondsIgnoreTimescale(float time) : WaitCondition
{
    private readonly float waitTime = (float)Time.RealNow + time;

    public override bool keepWaiting => (float)Time.RealNow < waitTime;
}
