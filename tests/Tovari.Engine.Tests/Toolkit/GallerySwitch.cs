using System.Numerics;

namespace Tovari.Engine.Tests;

/// <summary>Starts the given animations and effects when its object is clicked.</summary>
public sealed class GallerySwitch : Component, IClickHandler
{
    private bool wasPlayedForwards;

    /// <summary>The animator that receives <see cref="AnimatorTrigger"/>.</summary>
    public Animator? Machine { get; set; }

    /// <summary>The trigger of <see cref="Machine"/> that a click sets.</summary>
    public string AnimatorTrigger { get; set; } = "";

    public ClipPlayer? Player { get; set; }

    /// <summary>The name of a clip, which is played forwards and backwards in turn.</summary>
    public string Clip { get; set; } = "";

    public ParticleEmitter? Effect { get; set; }

    /// <summary>The object that a click shakes.</summary>
    public SceneObject? Shaken { get; set; }

    void IClickHandler.OnClick()
    {
        Machine?.SetTrigger(AnimatorTrigger);
        Effect?.Play();
        if (Shaken != null)
            Shake.Begin(Shaken, new Vector3(14, 5, 0), 5, 0.5f);
        if (Player == null)
            return;
        wasPlayedForwards = !wasPlayedForwards;
        if (wasPlayedForwards)
            Player.Play(Clip);
        else
            Player.PlayBackwards(Clip);
    }
}
