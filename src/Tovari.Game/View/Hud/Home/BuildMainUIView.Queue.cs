using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Screens that open by themselves on the home screen, one after another. The queue is filled from anywhere and outlives the
/// display; hiding the display empties it.
/// </summary>
public partial class BuildMainUIView
{
    private Coroutine? co;

    private static Queue<(GUIController Action, GUIView View)> Waiting => World.Current.State<Queue<(GUIController, GUIView)>>();

    /// <param name="view">The one that the action opens.</param>
    public static void AddAutoPerform(GUIController action, GUIView view) => Waiting.Enqueue((action, view));

    public static void StartAutoPerform() => FirstordefaultView<BuildMainUIView>(static _ => true)?.StartPass();

    public static void StopAutoPerform() => FirstordefaultView<BuildMainUIView>(static _ => true)?.StopPass();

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
            if (!Waiting.TryDequeue(out var next))
                break;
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
}
