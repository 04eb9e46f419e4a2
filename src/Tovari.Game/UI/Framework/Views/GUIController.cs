using Tovari.Engine;

namespace Tovari;

/// <summary>An action of a button or screen. The action is created with its parameters and performed later.</summary>
public abstract partial class GUIController
{
    protected Player Player { get; } = GameEnvironment.GetCurrentPlayer()!;

    public virtual void Perform(SceneObject? sender = null) => OnPerform(sender);

    protected abstract void OnPerform(SceneObject? sender);
}

/// <summary>The base class of actions that open a view.</summary>
public abstract class GUISharedViewAction<T> : GUISharedViewController<T> where T : GUIView, new()
{
    public sealed override void Perform(SceneObject? sender = null) => base.Perform(sender);

    protected override void OnPerform(SceneObject? sender) => View.Create();
}
