namespace Tovari.Engine;

/// <summary>Geometry is built when a picture needs it and kept until the widget changes, moves or fades.</summary>
public partial class Widget : IDrawable
{
    private readonly Quads quads = new();
    private DrawKey key;
    private Panel? keyPanel;
    private int? keyVersion;
    private int builtPlace = -1;
    private float builtAlpha;

    /// <summary>The widget's place in the order of drawing, which is that of touches as well.</summary>
    public DrawKey Key
    {
        get
        {
            var panel = Panel;
            var version = panel?.OrderVersion ?? 0;
            if (keyPanel == panel && keyVersion == version)
                return key;
            (keyPanel, keyVersion) = (panel, version);
            return key = panel?.KeyOf(Depth) ?? DrawKey.Of(SortingLayers.Default, 0, 0, 0, Depth);
        }
    }

    /// <summary>Null draws as is usual for this kind of widget. May be shared with others.</summary>
    [TemplateField]
    public virtual Material? Material
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    }

    /// <summary>Values for this widget alone on a shared material, such as a mask texture.</summary>
    [TemplateField]
    public MaterialValues? Values
    {
        get => quads.Values;
        set
        {
            quads.Values = value;
            Refresh();
        }
    }

    /// <summary>The material's shader by name. Setting it leaves others with the same material as they are.</summary>
    public string Shader
    {
        get => ShownMaterial.Shader.Name;
        set
        {
            if (Shader != value)
                Material = WidgetMaterials.With(value, Material);
        }
    }

    private protected virtual Material UsualMaterial => Material.Plain;

    private protected Material ShownMaterial => Material ?? UsualMaterial;

    void IDrawable.Draw(DrawList list)
    {
        if (!list.Camera.Sees(SceneObject) || Panel is { IsRunning: false })
            return;
        var alphaAbove = AlphaAbove;
        if (!(alphaAbove * Alpha > 0))
            return;
        var rebuild = builtPlace != Transform.Version || builtAlpha != alphaAbove;
        (builtPlace, builtAlpha) = (Transform.Version, alphaAbove);
        Draw(list, alphaAbove, rebuild);
    }

    /// <summary>Has the geometry built anew before the next picture.</summary>
    protected void Refresh() => builtPlace = -1;

    /// <summary>
    /// Adds the looks to the empty quads, in the object's own frame and with the widget's own colour, and sets their
    /// texture.
    /// </summary>
    protected virtual void Fill(Quads to)
    {
    }

    protected override void OnEnable() => World.Module<Drawing>().Add(this);

    protected override void OnDisable() => World.Module<Drawing>().Remove(this);

    private protected virtual void Draw(DrawList list, float alphaAbove, bool rebuild)
    {
        if (rebuild)
        {
            quads.Clear();
            quads.Material = ShownMaterial;
            Fill(quads);
            quads.Transform(Transform.LocalToWorld);
            Fade(quads, alphaAbove);
        }
        // A texture may be unloaded while it shows.
        if (quads.CornerCount > 0 && (quads.Texture == null || quads.Texture.Exists()))
            list.Add(Key, quads, Panel?.Clip);
    }

    private protected static void Fade(Quads quads, float alpha)
    {
        if (alpha >= 1)
            return;
        foreach (ref var corner in quads.Corners)
            corner.Rgba = corner.Rgba & 0xffffff | (uint)((corner.Rgba >> 24) * alpha + 0.5f) << 24;
    }
}
