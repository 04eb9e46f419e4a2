using Tovari.Engine;

namespace Tovari;

/// <summary>What a button or a screen can do: it is made with its parameters and performed later.</summary>
public abstract partial class GUIController
{
    protected Player Player { get; } = GameEnvironment.GetCurrentPlayer()!;

    public virtual void Perform(SceneObject? sender = null) => OnPerform(sender);

    protected abstract void OnPerform(SceneObject? sender);
}

/// <summary>The base of nearly all screens' actions: their constructor fills <c>Properties</c>, and most need no more than that.</summary>
public abstract class GUISharedViewAction<T> : GUISharedViewController<T> where T : GUIView, new()
{
    public sealed override void Perform(SceneObject? sender = null) => base.Perform(sender);

    protected override void OnPerform(SceneObject? sender) => View.Create();
}
