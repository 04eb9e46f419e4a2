using Tovari.Engine;

namespace Tovari;

/// <summary>Calls a handler once, as soon as a game event, such as a raid, has ended.</summary>
public class EventEndComponent : Component
{
    private Func<bool>? hasEnded;
    private Action? ended;

    public void Await(Func<bool> hasEnded, Action ended) => (this.hasEnded, this.ended) = (hasEnded, ended);

    /// <summary>Closes a dialog as soon as the event ends, because the resources that it spends would be wasted then.</summary>
    public static void Withdraw(GUIPopupView dialog, IEventPlayer? eventPlayer)
    {
        if (eventPlayer?.EventMaster is IEndDate held)
            dialog.RootObject!.AddComponent<EventEndComponent>().Await(held.IsEnd, dialog.Close);
    }

    /// <summary>Calls the handler when the event ends, and again when its final ranking is complete.</summary>
    public static void Follow(SceneObject screen, IEventMaster held, Action turned)
    {
        var (end, isAggregating) = ((IEndDate)held, held.IsAggregating());
        var wasEnd = end.IsEnd();
        if (wasEnd && !isAggregating)
            return;
        // IsAggregating() alone isn't enough: it stays false if the computer sleeps until the final ranking is complete.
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
