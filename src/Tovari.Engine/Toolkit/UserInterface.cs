using System.Numerics;

namespace Tovari.Engine;

/// <summary>Fits the UI roots of a world to the window and positions anchored objects.</summary>
public sealed class UserInterface : WorldModule
{
    private readonly List<InterfaceRoot> roots = [];
    private readonly List<Anchoring> anchors = [];
    private readonly List<BoxCollider> colliders = [];

    public IReadOnlyList<InterfaceRoot> Roots => roots;

    /// <summary>All enabled colliders, unsorted. Of those in one camera, the greatest by <see cref="BoxCollider.CompareTo"/> is in front.</summary>
    public IReadOnlyList<BoxCollider> Colliders => colliders;

    /// <summary>Raised in every frame before drawing, after all anchored objects were positioned.</summary>
    internal event Action? Anchored;

    protected internal override void Attach()
    {
        // Roots are fitted twice per frame: for code that measures them during the frame, and again before drawing.
        World.AddToStage(FrameStage.Input, FitRoots);
        World.AddToStage(FrameStage.LateUpdate, PlaceAnchoredObjects);
    }

    internal void Add(InterfaceRoot root) => roots.Add(root);

    internal void Remove(InterfaceRoot root) => roots.Remove(root);

    internal void Add(BoxCollider collider) => colliders.Add(collider);

    internal void Remove(BoxCollider collider) => colliders.Remove(collider);

    internal void Add(Anchoring anchoring) => anchors.Add(anchoring);

    internal void Remove(Anchoring anchoring) => anchors.Remove(anchoring);

    private void FitRoots()
    {
        foreach (var root in roots)
            root.Refresh();
    }

    private void PlaceAnchoredObjects()
    {
        FitRoots();
        var screen = new Vector2(Screen.Width, Screen.Height);
        for (var i = 0; i < anchors.Count; i++)
            anchors[i].PlaceIfDue(World.Clock.FrameCount, screen);
        Anchored?.Invoke();
    }
}
