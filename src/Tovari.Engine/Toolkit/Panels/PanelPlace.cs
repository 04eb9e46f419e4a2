namespace Tovari.Engine;

/// <summary>
/// Puts the renderers on its object and below it among the widgets of the panel that they lie in, such as sparks between
/// a button's face and its text.
/// </summary>
public sealed class PanelPlace : Component
{
    private readonly List<Renderer> renderers = [];

    /// <summary>As that of a widget.</summary>
    public int Depth { get; set; }

    protected override void OnEnable() => Apply();

    /// <summary>Renderers come and go, and panels change their place.</summary>
    protected override void OnLateUpdate() => Apply();

    protected override void OnDisable() => GiveBack();

    private void Apply()
    {
        GiveBack();
        if (SceneObject.GetComponentInParent<Panel>(includeInactive: true) is not { } panel)
            return;
        SceneObject.GetComponentsInChildren(renderers);
        var (key, clip) = (panel.KeyOf(Depth), panel.Clip);
        foreach (var renderer in renderers)
            (renderer.KeyInPanel, renderer.Clip) = (key, clip);
    }

    /// <summary>An effect that is used again may be next on the field, in its own layer.</summary>
    private void GiveBack()
    {
        foreach (var renderer in renderers)
        {
            if (renderer.Exists())
                (renderer.KeyInPanel, renderer.Clip) = (null, null);
        }
        renderers.Clear();
    }
}
