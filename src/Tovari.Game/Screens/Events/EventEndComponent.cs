using Tovari.Engine;

namespace Tovari;

/// <summary>Calls a handler once, as soon as a condition is met, such as the end of an event.</summary>
public class EventEndComponent : Component
{
    private Func<bool>? endCondition;
    private Action? endHandler;

    public void SetHandler(Func<bool> endCondition, Action endHandler) => (this.endCondition, this.endHandler) = (endCondition, endHandler);

    /// <summary>Closes a dialog as soon as the event ends, so that the player doesn't waste resources in the dialog.</summary>
    public static void CloseOnEnd(GUIPopupView dialog, IEventPlayer? eventPlayer)
    {
        if (eventPlayer?.EventMaster is IEndDate eventMaster)
            dialog.RootObject!.AddComponent<EventEndComponent>().SetHandler(eventMaster.IsEnd, dialog.Close);
    }

    /// <summary>Calls the handler when the event ends, and again when its final ranking is complete.</summary>
    public static void CallOnPhaseChange(SceneObject screen, IEventMaster eventMaster, Action onPhaseChanged)
    {
        var (end, isAggregating) = ((IEndDate)eventMaster, eventMaster.IsAggregating());
        var hadEnded = end.IsEnd();
        if (hadEnded && !isAggregating)
            return;
        // IsAggregating() alone isn't enough: it stays false if the computer sleeps until the final ranking is complete.
        screen.GetOrAddComponent<EventEndComponent>().SetHandler(() => end.IsEnd() && (!hadEnded || eventMaster.IsAggregating() != isAggregating), () =>
        {
            onPhaseChanged();
            CallOnPhaseChange(screen, eventMaster, onPhaseChanged);
        });
    }

    protected override void OnUpdate()
    {
        if (endCondition?.Invoke() != true)
            return;
        endCondition = null;
        endHandler!();
    }
}
