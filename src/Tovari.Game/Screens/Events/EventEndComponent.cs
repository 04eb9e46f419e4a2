using Tovari.Engine;

namespace Tovari;

/// <summary>Tells a screen once that what it shows has ended.</summary>
public class EventEndComponent : Component
{
    private Func<bool>? hasEnded;
    private Action? ended;

    public void Await(Func<bool> hasEnded, Action ended) => (this.hasEnded, this.ended) = (hasEnded, ended);

    /// <summary>Withdraws a dialog that spends something on an event when that ends, or has ended: it would be spent for nothing.</summary>
    public static void Withdraw(GUIPopupView dialog, IEventPlayer? eventPlayer)
    {
        if (eventPlayer?.EventMaster is IEndDate held)
            dialog.RootObject!.AddComponent<EventEndComponent>().Await(held.IsEnd, dialog.Close);
    }

    /// <summary>Tells a screen when its event ends, and again when the ranks are counted.</summary>
    public static void Follow(SceneObject screen, IEventMaster held, Action turned)
    {
        var (end, isAggregating) = ((IEndDate)held, held.IsAggregating());
        var wasEnd = end.IsEnd();
        if (wasEnd && !isAggregating)
            return;
        // A machine may sleep until the ranks are counted.
        screen.GetOrAddComponent<EventEndComponent>().Await(() => end.IsEnd() && (!wasEnd || held.IsAggregating() != isAggregating), () =>
        {
            turned();
            Follow(screen, held, turned);
        });
    }

    protected override void OnUpdate()
    {
        if (hasEnded?.Invoke() != true)
            return;
        hasEnded = null;
        ended!();
    }
}
