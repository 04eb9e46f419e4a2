using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>What opens by itself at home, one after another.</summary>
public partial class BuildMainUIView
{
    /// <summary>Opens the screens that wait, one after another.</summary>
    private Coroutine? co;

    /// <summary>Filled from anywhere. It outlives the display, but hiding that empties it.</summary>
    private static List<(GUIController Action, GUIView View, Turn Turn)> Waiting => World.Current.State<List<(GUIController, GUIView, Turn)>>();

    /// <summary>Has a screen open by itself on the home screen.</summary>
    /// <param name="view">The one that the action opens.</param>
    public static void AddAutoPerform(GUIController action, GUIView view) => Add(action, view, Turn.News);

    /// <summary>The same ahead of all that waits already.</summary>
    /// <inheritdoc cref="AddAutoPerform"/>
    public static void AddForemost(GUIController action, GUIView view) => Waiting.Insert(0, (action, view, Turn.News));

    /// <summary>The same for presents. The server sends them when it likes: behind all news their place is certain.</summary>
    /// <inheritdoc cref="AddAutoPerform"/>
    public static void AddPresent(GUIController action, GUIView view) => Add(action, view, Turn.Present);

    /// <summary>The same for what hides the home screen, and would take the turn of all that still waits.</summary>
    /// <inheritdoc cref="AddAutoPerform"/>
    public static void AddWindow(GUIController action, GUIView view) => Add(action, view, Turn.Window);

    /// <summary>Whether such a screen will open by itself.</summary>
    public static bool IsWaiting(Predicate<GUIView> isWanted) => Waiting.Any(waiting => isWanted(waiting.View));

    public static void StartAutoPerform() => FirstordefaultView<BuildMainUIView>(static _ => true)?.StartPass();

    public static void StopAutoPerform() => FirstordefaultView<BuildMainUIView>(static _ => true)?.StopPass();

    private static void Add(GUIController action, GUIView view, Turn turn)
        => Waiting.Insert(Waiting.Count(waiting => waiting.Turn <= turn), (action, view, turn));

    private void StartPass()
    {
        if (co != null)
        {
            DebugLog.LogWarning("Screens are opening already: " + co);
            return;
        }
        co = GameEnvironment.GetGameLogicComponent()!.StartCoroutine(OpenNext());
    }

    private void StopPass()
    {
        GameEnvironment.GetGameLogicComponent()?.StopCoroutine(co);
        co = null;
        Waiting.Clear();
    }

    private IEnumerator OpenNext()
    {
        while (true)
        {
            yield return null;
            if (Waiting.Count == 0)
                break;
            using (Loader.StartLoad())
                yield return null;
            while (Loader.IsLoading)
                yield return null;
            if (Waiting.Count == 0)
                break;
            var next = Waiting[0];
            Waiting.RemoveAt(0);
            next.View.IsAutoPerformOnBuildMainUI = true;
            next.Action.Perform(RootObject);
            // Nothing waits for the last one.
            if (Waiting.Count == 0)
                break;
            while (next.View.IsCreated)
                yield return null;
        }
        co = null;
    }

    private enum Turn
    {
        News,
        Present,
        Window,
    }
}
