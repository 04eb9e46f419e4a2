namespace Tovari.Engine;

/// <summary>A bar whose value others wait for, such as a volume that the player sets.</summary>
public class Slider : ProgressBar
{
    /// <summary>Raised with the new value after it shows; equal values raise nothing.</summary>
    public event Action<float>? Changed;

    protected override void OnChanged()
    {
        foreach (var handler in Changed?.GetInvocationList() ?? [])
            Guard.Run(this, slider => ((Action<float>)handler)(slider.Value));
    }
}
