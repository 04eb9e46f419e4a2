namespace Tovari.Engine;

/// <summary>Advances all animators each frame, then all clip players, both in the order in which they were enabled.</summary>
internal sealed class AnimationRunner : WorldModule
{
    private readonly UpdateList<Animator> animators;
    private readonly UpdateList<ClipPlayer> players;

    public AnimationRunner()
    {
        // Animators that are enabled while the others are updated enter their first state right afterwards, so that this frame already shows it.
        animators = new UpdateList<Animator>(a => a.Step(World.Clock), static a => a.TryEnterPendingState());
        players = new UpdateList<ClipPlayer>(p => p.Step(World.Clock));
    }

    protected internal override void Attach() => World.AddToStage(FrameStage.Animation, Step);

    public void Add(Animator animator) => animators.Add(animator);

    public void Remove(Animator animator) => animators.Remove(animator);

    public void Add(ClipPlayer player) => players.Add(player);

    public void Remove(ClipPlayer player) => players.Remove(player);

    private void Step()
    {
        animators.Run();
        players.Run();
    }
}
