using System.Numerics;

namespace Tovari.Engine;

/// <summary>Keeps the interfaces of a world fitted to the window and their anchored parts in place.</summary>
public sealed class Interface : WorldModule
{
    private readonly List<InterfaceRoot> roots = [];
    private readonly List<Anchoring> anchors = [];
    private readonly List<BoxCollider> colliders = [];

    public IReadOnlyList<InterfaceRoot> Roots => roots;

    /// <summary>All colliders that can be touched now, in no order: the greatest is in front.</summary>
    public IReadOnlyList<BoxCollider> Colliders => colliders;

    /// <summary>Raised at the end of every frame, when all that is anchored has its place.</summary>
    internal event Action? Anchored;

    protected internal override void Attach()
    {
        // Once for those who measure during the frame, and once for the picture.
        World.At(FrameStage.Input, FitRoots);
        World.At(FrameStage.LateUpdate, PlaceAnchored);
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

    private void PlaceAnchored()
    {
        FitRoots();
        var screen = new Vector2(Screen.Width, Screen.Height);
        for (var i = 0; i < anchors.Count; i++)
            anchors[i].PlaceInFrame(World.Clock.FrameCount, screen);
        Anchored?.Invoke();
    }
}
