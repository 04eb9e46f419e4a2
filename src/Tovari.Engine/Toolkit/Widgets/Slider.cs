namespace Tovari.Engine;

/// <summary>A bar whose value others wait for, such as a volume that the player sets.</summary>
public class Slider : ProgressBar
{
    private readonly HandlerList<float> changed = new();

    /// <summary>Raised with the new value after it shows; equal values raise nothing.</summary>
    public event Action<float> Changed
    {
        add => changed.Add(value);
        remove => changed.Remove(value);
    }

    protected override void OnChanged() => changed.Raise(Value);
}
