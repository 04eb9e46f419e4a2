using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the town in evening light while <see cref="SoundManager.IsEvening"/> is true. Battles always have daylight.</summary>
public sealed class TownLight : Component
{
    /// <summary>Duration of the change between the lights, in seconds.</summary>
    private const float ChangeSeconds = 4;

    [TemplateField] private Camera field;

    /// <summary>The colour of the light in the evening.</summary>
    public Color Evening { get; set; } = Color.White;

    private bool wasEvening;

    /// <summary>From 0 (day) to 1 (evening).</summary>
    private float eveningFactor;

    protected override void OnCreate()
    {
        wasEvening = SoundManager.IsEvening;
        eveningFactor = wasEvening ? 1 : 0;
    }

    protected override void OnUpdate()
    {
        if (GameLogicComponent.Instance is not { } session)
            return;
        var isEvening = SoundManager.IsEvening;
        eveningFactor = Math.Clamp(eveningFactor + (isEvening ? Time.Delta : -Time.Delta) / ChangeSeconds, 0, 1);
        field.Light = session.IsPeacefulMode ? Color.Lerp(Color.White, Evening, eveningFactor) : Color.White;
        // The town's music also depends on the time of day.
        if (isEvening != wasEvening)
            GUIStackableView.PlayMusic();
        wasEvening = isEvening;
    }
}
