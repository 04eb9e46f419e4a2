namespace Tovari.Engine;

/// <summary>Steps animators and clip players, in the order in which they were switched on.</summary>
internal sealed class AnimationRunner : WorldModule
{
    private readonly UpdateList<Animator> animators;
    private readonly UpdateList<ClipPlayer> players;

    public AnimationRunner()
    {
        // What one of them switches on would else be drawn once as its template has it, before its own first moment.
        animators = new UpdateList<Animator>(a => a.Step(World.Clock), static a => a.Enter());
        players = new UpdateList<ClipPlayer>(p => p.Step(World.Clock));
    }

    protected internal override void Attach() => World.At(FrameStage.Animation, Step);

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
