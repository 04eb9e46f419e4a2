using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a character on one side of a scene: his picture, and on top of it a face that expresses his mood.</summary>
public class ScenarioFigure : Component
{
    private const float AnimationSeconds = 0.25f;

    /// <summary>Distance that a new character moves while he appears.</summary>
    private const float SlideDistance = 90;
    private const float SpeakerScale = 1.04f;

    /// <summary>Brightness of characters who aren't speaking.</summary>
    private const float ListenerBrightness = 0.72f;

    /// <summary>Minimum distance from the middle of a figure to the edge of the screen.</summary>
    private const float EdgeDistance = 235;

    /// <summary>Position on a wide screen. On a narrow one, the figure is closer to the middle.</summary>
    private Vector3 originalPosition;
    private Vector3 targetPosition;

    public TextureWidget? Picture { get; set; }

    public TextureWidget? Face { get; set; }

    /// <summary>The character's name; null while no character is on this side.</summary>
    public string? CharacterName { get; private set; }

    /// <summary>The <see cref="Time.RealNow"/> at which the character appeared or last spoke.</summary>
    public double LastSpokenTime { get; private set; }

    /// <summary>The colour of the light at the scene's current place. Neutral by day.</summary>
    public Color Light { get; set; } = Color.Neutral;

    public void ShowCharacter(string characterName, ScenarioSpeaker speaker)
    {
        (CharacterName, LastSpokenTime) = (characterName, Time.RealNow);
        Picture!.Texture = Resources2.Load<Texture>(speaker.PicturePath + ".png", allowNull: false);
        Face!.Texture = null;
        SceneObject.GetComponent<Area>()!.Alpha = 0;
        targetPosition = GetTargetPosition();
        Transform.LocalPosition = targetPosition with { X = targetPosition.X + MathF.Sign(originalPosition.X) * SlideDistance };
        Move(TweenPosition.Begin(SceneObject, AnimationSeconds, targetPosition));
        Fade(1);
    }

    public void ShowSpeaking(ScenarioMood mood, ScenarioSpeaker speaker)
    {
        LastSpokenTime = Time.RealNow;
        Face!.Texture = speaker.GetFacePath(mood) is { } face ? Resources2.Load<Texture>(face + ".png", allowNull: true) : null;
        SetLightAndScale(Light, SpeakerScale);
    }

    public void ShowListening() => SetLightAndScale(new Color(Light.R * ListenerBrightness, Light.G * ListenerBrightness, Light.B * ListenerBrightness), 1);

    public void HideCharacter()
    {
        if (CharacterName == null)
            return;
        CharacterName = null;
        Fade(0);
    }

    protected override void OnCreate() => originalPosition = Transform.LocalPosition;

    /// <summary>Moves the figure if the screen's width changes.</summary>
    protected override void OnUpdate()
    {
        if (CharacterName == null || GetTargetPosition() == targetPosition)
            return;
        targetPosition = GetTargetPosition();
        Move(TweenPosition.Begin(SceneObject, AnimationSeconds, targetPosition));
    }

    /// <summary>Sets a tween's easing, and makes it independent of the time scale.</summary>
    private static void Move(Tween tween) => (tween.Ease, tween.IgnoreTimeScale) = (Ease.CubicOut, true);

    private Vector3 GetTargetPosition()
    {
        var maxDistance = SceneObject.GetComponentInParent<InterfaceRoot>()!.Size.X / 2 - EdgeDistance;
        return originalPosition with { X = MathF.Sign(originalPosition.X) * Math.Min(MathF.Abs(originalPosition.X), maxDistance) };
    }

    private void SetLightAndScale(Color light, float scale)
    {
        Picture!.Color = Face!.Color = light;
        Move(TweenScale.Begin(SceneObject, AnimationSeconds, new Vector3(scale, scale, 1)));
    }

    private void Fade(float alpha) => TweenAlpha.Begin(SceneObject, AnimationSeconds, alpha).IgnoreTimeScale = true;
}
