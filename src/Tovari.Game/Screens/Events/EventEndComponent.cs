using Tovari.Engine;

namespace Tovari;

/// <summary>Tells a screen once that what it shows has ended.</summary>
public class EventEndComponent : Component
{
    private Func<bool>? hasEnded;
    private Action? ended;

    public void Await(Func<bool> hasEnded, Action ended) => (this.hasEnded, this.ended) = (hasEnded, ended);

    protected override void OnUpdate()
    {
        if (hasEnded?.Invoke() != true)
            return;
        hasEnded = null;
        ended!();
    }
}
