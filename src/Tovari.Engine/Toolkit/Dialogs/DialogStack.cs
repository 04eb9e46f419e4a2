using System.Numerics;

namespace Tovari.Engine;

/// <summary>The open dialogs of a world, of which only the last one is visible, and the UI root that contains them.</summary>
internal sealed class DialogStack : WorldModule
{
    /// <summary>Far away from the scene. Otherwise cameras that draw all layers would show the dialogs, too.</summary>
    private static readonly Vector3 RootPosition = new(0, 500, 0);

    /// <summary>The last render layer, because the game uses the first ones.</summary>
    private const int Layer = 31;

    /// <summary>Higher than the depths of the game's cameras, so that dialogs are drawn in front of everything else.</summary>
    private const int CameraDepth = 1000;

    private readonly List<BuiltInDialogBox> open = [];
    private InterfaceRoot? root;

    public int Count => open.Count;

    public DialogArt Art { get; } = new();

    public void Show(string title, string message, string[] buttons, Action<bool>? answered)
    {
        root ??= CreateRoot();
        root.SceneObject.SetActive(true);
        // Otherwise a focused text field behind the dialog would still receive keys.
        World.Module<InterfaceTouchDispatcher>().Selected = null;
        if (open.Count > 0)
            open[^1].SceneObject.SetActive(false);
        var box = new SceneObject("Dialog", root.Transform).AddComponent<BuiltInDialogBox>();
        open.Add(box);
        box.Build(this, title, message, buttons, answered);
    }

    public void Close()
    {
        if (open.Count > 0)
            Remove(open[^1]);
    }

    public bool IsInFront(BuiltInDialogBox box) => open.Count > 0 && open[^1] == box;

    public void Remove(BuiltInDialogBox box)
    {
        if (!open.Remove(box))
            return;
        Scene.Destroy(box.SceneObject);
        if (open.Count == 0)
            root!.SceneObject.SetActive(false);
        else
            open[^1].SceneObject.SetActive(true);
    }

    protected internal override void Attach()
    {
    }

    private static InterfaceRoot CreateRoot()
    {
        var it = new SceneObject("NativeDialogs") { Layer = Layer, SurvivesReload = true };
        it.Transform.Position = RootPosition;
        var root = it.AddComponent<InterfaceRoot>();
        (root.ManualWidth, root.FitWidth) = (BuiltInDialogBox.Width + 40, true);
        root.Camera!.Depth = CameraDepth;
        root.Camera.SceneObject.GetComponent<TouchCamera>()!.AlwaysOn = true;
        return root;
    }
}
