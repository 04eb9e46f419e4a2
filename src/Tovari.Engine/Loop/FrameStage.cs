namespace Tovari.Engine;

/// <summary>The stages of a frame in their order. Modules hook into them with <see cref="World.At"/>.</summary>
public enum FrameStage
{
    /// <summary>The state of mouse, keys and touches is read.</summary>
    Input,

    /// <summary>Touches go to the user interface.</summary>
    Touches,

    /// <summary>Escape goes to what is in front after the touches.</summary>
    BackKey,

    /// <summary>After the hooks of new components, before the fixed steps.</summary>
    Start,

    /// <summary>Once each fixed step, after the components' fixed updates.</summary>
    FixedStep,

    /// <summary>After the components' updates, before routines and delayed calls.</summary>
    Update,

    /// <summary>Before animators: where both move one thing, the animator decides.</summary>
    Tweens,

    /// <summary>Animators, clips and their events.</summary>
    Animation,

    /// <summary>After all that moves emitters.</summary>
    Particles,

    Sound,

    /// <summary>After the components' late updates: layouts that follow what moved.</summary>
    LateUpdate,

    Draw,

    /// <summary>After drawing, before marked objects are destroyed.</summary>
    EndOfFrame,
}
