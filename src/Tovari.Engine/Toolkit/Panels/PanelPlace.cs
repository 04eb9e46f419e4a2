namespace Tovari.Engine;

/// <summary>
/// Draws the renderers on and below its object between the widgets of their panel. For example, sparks can be in front of a button's background, but
/// behind its text.
/// </summary>
public sealed class PanelPlace : Component
{
    private readonly List<Renderer> renderers = [];

    /// <summary>The place of the renderers in the drawing order of the panel's widgets.</summary>
    public int Depth { get; set; }

    protected override void OnEnable() => Apply();

    /// <summary>Updates the renderers in every frame, because some may have been added or removed, and the panel's order may have changed.</summary>
    protected override void OnLateUpdate() => Apply();

    protected override void OnDisable() => ResetRenderers();

    private void Apply()
    {
        ResetRenderers();
        if (SceneObject.GetComponentInParent<Panel>(includeInactive: true) is not { } panel)
            return;
        SceneObject.GetComponentsInChildren(renderers);
        var (key, clip) = (panel.GetKey(Depth), panel.Clip);
        foreach (var renderer in renderers)
            (renderer.KeyInPanel, renderer.Clip) = (key, clip);
    }

    /// <summary>Makes the renderers use their own sorting layers again, because they can be moved to objects outside the panel.</summary>
    private void ResetRenderers()
    {
        foreach (var renderer in renderers)
        {
            if (renderer.Exists())
                (renderer.KeyInPanel, renderer.Clip) = (null, null);
        }
        renderers.Clear();
    }
}
