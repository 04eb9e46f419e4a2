using Tovari.Engine;

namespace Tovari;

/// <summary>Lets a town lie in evening light as long as crickets sing there. Battles are fought by day.</summary>
public sealed class TownLight : Component
{
    [TemplateField] private Camera field;

    public Color Evening { get; set; } = Color.White;

    private bool wasEvening;

    protected override void OnCreate() => wasEvening = SoundManager.IsEvening;

    protected override void OnUpdate()
    {
        if (GameLogicComponent.Instance is not { } session)
            return;
        var isEvening = SoundManager.IsEvening;
        field.Light = isEvening && session.IsPeacefulMode ? Evening : Color.White;
        // Who plays on past the hour hears the change as well.
        if (isEvening != wasEvening)
            GUIStackableView.PlayMusic();
        wasEvening = isEvening;
    }
}
