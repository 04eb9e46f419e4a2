using Tovari.Engine;

namespace Tovari;

/// <summary>Lets a town lie in evening light as long as crickets sing there. Battles are fought by day.</summary>
public sealed class TownLight : Component
{
    /// <summary>In seconds. At once it would look like lightning.</summary>
    private const float Dusk = 4;

    [TemplateField] private Camera field;

    public Color Evening { get; set; } = Color.White;

    private bool wasEvening;

    /// <summary>From 0 by day to 1.</summary>
    private float depth;

    protected override void OnCreate()
    {
        wasEvening = SoundManager.IsEvening;
        depth = wasEvening ? 1 : 0;
    }

    protected override void OnUpdate()
    {
        if (GameLogicComponent.Instance is not { } session)
            return;
        var isEvening = SoundManager.IsEvening;
        depth = Math.Clamp(depth + (isEvening ? Time.Delta : -Time.Delta) / Dusk, 0, 1);
        field.Light = session.IsPeacefulMode ? Color.Lerp(Color.White, Evening, depth) : Color.White;
        // Who plays on past the hour hears the change as well.
        if (isEvening != wasEvening)
            GUIStackableView.PlayMusic();
        wasEvening = isEvening;
    }
}
