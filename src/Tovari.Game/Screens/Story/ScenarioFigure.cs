using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a character on one side of a scene: his picture, and on top of it a face that expresses his mood.</summary>
public class ScenarioFigure : Component
{
    private const float Seconds = 0.25f;
    private const float Way = 90;
    private const float SpeakerScale = 1.04f;

    /// <summary>Brightness of characters who aren't speaking.</summary>
    private const float ListenerLight = 0.72f;

    /// <summary>Minimum distance from the middle of a figure to the edge of the screen.</summary>
    private const float EdgeDistance = 235;

    private Vector3 place;
    private Vector3 seat;

    public TextureWidget? Picture { get; set; }

    public TextureWidget? Face { get; set; }

    /// <summary>The character's name; null if there is none.</summary>
    public string? Who { get; private set; }

    /// <summary>When the character spoke last, in real seconds since the start.</summary>
    public double LastSpoken { get; private set; }

    /// <summary>The colour of the light at the scene's current place. Neutral by day.</summary>
    public Color Light { get; set; } = Color.Neutral;

    public void Enter(string who, ScenarioSpeaker speaker)
    {
        (Who, LastSpoken) = (who, Time.RealNow);
        Picture!.Texture = Resources2.Load<Texture>(speaker.Picture + ".png", allowNull: false);
        Face!.Texture = null;
        SceneObject.GetComponent<Area>()!.Alpha = 0;
        seat = FindSeat();
        Transform.LocalPosition = seat with { X = seat.X + MathF.Sign(place.X) * Way };
        Move(TweenPosition.Begin(SceneObject, Seconds, seat));
        Fade(1);
    }

    public void Say(ScenarioMood mood, ScenarioSpeaker speaker)
    {
        LastSpoken = Time.RealNow;
        Face!.Texture = speaker.GetFace(mood) is { } face ? Resources2.Load<Texture>(face + ".png", allowNull: true) : null;
        Stand(Light, SpeakerScale);
    }

    public void Listen() => Stand(new Color(Light.R * ListenerLight, Light.G * ListenerLight, Light.B * ListenerLight), 1);

    public void Leave()
    {
        if (Who == null)
            return;
        Who = null;
        Fade(0);
    }

    protected override void OnCreate() => place = Transform.LocalPosition;

    /// <summary>Moves the figure if the window's width changes.</summary>
    protected override void OnUpdate()
    {
        if (Who == null || FindSeat() == seat)
            return;
        seat = FindSeat();
        Move(TweenPosition.Begin(SceneObject, Seconds, seat));
    }

    private static void Move(Tween tween) => (tween.Ease, tween.IgnoreTimeScale) = (Ease.CubicOut, true);

    private Vector3 FindSeat()
    {
        var room = SceneObject.GetComponentInParent<InterfaceRoot>()!.Size.X / 2 - EdgeDistance;
        return place with { X = MathF.Sign(place.X) * Math.Min(MathF.Abs(place.X), room) };
    }

    private void Stand(Color light, float scale)
    {
        Picture!.Color = Face!.Color = light;
        Move(TweenScale.Begin(SceneObject, Seconds, new Vector3(scale, scale, 1)));
    }

    private void Fade(float alpha) => TweenAlpha.Begin(SceneObject, Seconds, alpha).IgnoreTimeScale = true;
}
