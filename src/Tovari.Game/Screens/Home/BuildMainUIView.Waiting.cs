using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>The screens that open automatically on the home screen, one after another.</summary>
public partial class BuildMainUIView
{
    /// <summary>Opens the queued screens one after another. Null if none are being opened.</summary>
    private Coroutine? co;

    /// <summary>The queued screens. They can be added before the home screen exists, but are removed when it is hidden.</summary>
    private static List<(GUIController Action, GUIView View, QueueOrder Order)> QueuedScreens => World.Current.State<List<(GUIController, GUIView, QueueOrder)>>();

    /// <summary>Queues a screen that opens automatically on the home screen.</summary>
    /// <param name="view">The view that the action opens.</param>
    public static void AddAutoPerform(GUIController action, GUIView view) => Add(action, view, QueueOrder.News);

    /// <summary>Queues a screen before all others.</summary>
    /// <inheritdoc cref="AddAutoPerform"/>
    public static void QueueFirst(GUIController action, GUIView view) => QueuedScreens.Insert(0, (action, view, QueueOrder.News));

    /// <summary>
    /// Queues the screen for a gift, such as a login bonus, after all news. Otherwise, the order would depend on when the server sends the gift.
    /// </summary>
    /// <inheritdoc cref="AddAutoPerform"/>
    public static void QueueGift(GUIController action, GUIView view) => Add(action, view, QueueOrder.Gift);

    /// <summary>Queues a screen that hides the home screen. It comes last, because hiding the home screen clears the queue.</summary>
    /// <inheritdoc cref="AddAutoPerform"/>
    public static void QueueWindow(GUIController action, GUIView view) => Add(action, view, QueueOrder.Window);

    /// <summary>Returns whether a matching view is queued.</summary>
    public static bool IsWaiting(Predicate<GUIView> predicate) => QueuedScreens.Any(screen => predicate(screen.View));

    /// <summary>Starts to open the queued screens. Does nothing if there is no home screen.</summary>
    public static void StartAutoPerform() => FirstordefaultView<BuildMainUIView>(static _ => true)?.StartOpeningQueuedScreens();

    /// <summary>Stops opening the queued screens and clears the queue. Does nothing if there is no home screen.</summary>
    public static void StopAutoPerform() => FirstordefaultView<BuildMainUIView>(static _ => true)?.StopOpeningQueuedScreens();

    private static void Add(GUIController action, GUIView view, QueueOrder order)
        => QueuedScreens.Insert(QueuedScreens.Count(screen => screen.Order <= order), (action, view, order));

    private void StartOpeningQueuedScreens()
    {
        if (co != null)
        {
            DebugLog.LogWarning("The queued screens are already being opened.");
            return;
        }
        co = GameEnvironment.GetGameLogicComponent()!.StartCoroutine(OpenQueuedScreens());
    }

    private void StopOpeningQueuedScreens()
    {
        GameEnvironment.GetGameLogicComponent()?.StopCoroutine(co);
        co = null;
        QueuedScreens.Clear();
    }

    private IEnumerator OpenQueuedScreens()
    {
        while (true)
        {
            yield return null;
            if (QueuedScreens.Count == 0)
                break;
            using (Loader.StartLoad())
                yield return null;
            while (Loader.IsLoading)
                yield return null;
            if (QueuedScreens.Count == 0)
                break;
            var next = QueuedScreens[0];
            QueuedScreens.RemoveAt(0);
            // Otherwise, even a popup would clear the queue when it opens.
            next.View.IsAutoPerformOnBuildMainUI = true;
            next.Action.Perform(RootObject);
            // After the last screen there is nothing to wait for.
            if (QueuedScreens.Count == 0)
                break;
            while (next.View.IsCreated)
                yield return null;
        }
        co = null;
    }

    private enum QueueOrder
    {
        News,
        Gift,
        Window,
    }
}
