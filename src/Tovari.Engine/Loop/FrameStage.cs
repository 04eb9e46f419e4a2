namespace Tovari.Engine;

/// <summary>The stages of a frame in their order. Modules hook into them with <see cref="World.AddToStage"/>.</summary>
public enum FrameStage
{
    /// <summary>The state of mouse, keys and touches is read.</summary>
    Input,

    /// <summary>Touches are dispatched to the user interface.</summary>
    Touches,

    /// <summary>Escape is passed to the user interface. After the touches, because they can bring another view to the front.</summary>
    BackKey,

    /// <summary>After <c>OnStart</c> of new components, before the fixed steps.</summary>
    Start,

    /// <summary>In each fixed step, after the components' fixed updates.</summary>
    FixedStep,

    /// <summary>After the components' updates, before coroutines and delayed calls.</summary>
    Update,

    /// <summary>Before the animators, so that the animator wins if both change the same property.</summary>
    Tweens,

    /// <summary>Animators, clips and their events.</summary>
    Animation,

    /// <summary>After the animators, which can move emitters.</summary>
    Particles,

    Sound,

    /// <summary>After the components' late updates, for layouts that depend on moved objects.</summary>
    LateUpdate,

    Draw,

    /// <summary>After drawing, before objects that are marked for destruction are destroyed.</summary>
    EndOfFrame,
}
