using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// A rectangle of the UI, drawn as part of the nearest panel on or above its object. A plain widget is invisible and serves as a frame for others.
/// The geometry is cached, so derived classes that override <see cref="Fill"/> must call <see cref="Refresh"/> when their appearance changes.
/// Disabling a widget doesn't hide the widgets on child objects.
/// </summary>
public class Widget : Area, IDrawable, ITinted
{
    private const float LengthTolerance = 0.001f;

    private static readonly Vector2 DefaultSize = new(100, 100);

    [TemplateField]
    private float? ownWidth;

    [TemplateField]
    private float? ownHeight;

    private Color color = Color.White;

    /// <summary>In local units. By default, the natural width.</summary>
    public virtual float Width
    {
        get => Aspect > 0 && WidthFollowsHeight ? Height * Aspect : ownWidth ?? NaturalSize.X;
        set => Change(ref ownWidth, value);
    }

    /// <summary>In local units. By default, the natural height.</summary>
    public virtual float Height
    {
        get => Aspect > 0 && !WidthFollowsHeight ? Width / Aspect : ownHeight ?? NaturalSize.Y;
        set => Change(ref ownHeight, value);
    }

    public Vector2 Size
    {
        get => new(Width, Height);
        set => (Width, Height) = (value.X, value.Y);
    }

    /// <summary>Fixed ratio of width to height; 0 for none. Labels ignore it.</summary>
    public float Aspect { get; set => Change(ref field, value); }

    /// <summary>With a fixed aspect: whether the width follows the height. Otherwise the height follows the width.</summary>
    public bool WidthFollowsHeight { get; set => Change(ref field, value); }

    /// <summary>The point of the rectangle that is at the object's position.</summary>
    public virtual Pivot Pivot { get; set => Change(ref field, value); } = Pivot.Center;

    /// <summary>
    /// The widget's position in the drawing order of its panel, as a signed 24-bit number. Widgets with a higher depth are in front. Of widgets with
    /// the same depth, the one created later is in front.
    /// </summary>
    public int Depth
    {
        get;
        set
        {
            field = value;
            keyVersion = null;
        }
    }

    public virtual Color Color
    {
        get => color;
        set => Change(ref color, value);
    }

    public override float Alpha
    {
        get => Color.A;
        set => Color = Color.WithAlpha(value);
    }

    public override Vector2 Min => -Pivot.ToFraction() * Size;

    public override Vector2 Max => (Vector2.One - Pivot.ToFraction()) * Size;

    /// <summary>The size at which the contents aren't distorted.</summary>
    public virtual Vector2 NaturalSize => DefaultSize;

    /// <summary>Whether the widget is enabled, on active objects, not in a disabled panel and not faded out.</summary>
    public bool IsVisible => IsEnabledInScene && (Panel?.IsEnabledInScene ?? true) && FinalAlpha > 0;

    private protected override int Rank => 0;

    /// <summary>Gives the widget its natural size. Doesn't align it with pixels.</summary>
    public virtual void MakePixelPerfect() => Size = NaturalSize;

    public override void FitInto(Vector2 min, Vector2 max)
    {
        var (low, high) = RectangleInParent;
        var scale = Transform.LocalScale;
        // Sets only the width or height that changes, so that the other can still follow the contents. The negated comparison also replaces NaN.
        if (!(MathF.Abs(max.X - min.X - (high.X - low.X)) <= LengthTolerance) && scale.X != 0)
            Width = (max.X - min.X) / scale.X;
        if (!(MathF.Abs(max.Y - min.Y - (high.Y - low.Y)) <= LengthTolerance) && scale.Y != 0)
            Height = (max.Y - min.Y) / scale.Y;
        var place = min + (max - min) * Pivot.ToFraction();
        Transform.LocalPosition = new Vector3(place, Transform.LocalPosition.Z);
    }

    protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Refresh();
    }

    // Geometry is built when the widget is drawn, and cached until the widget changes, moves or fades.

    private readonly Quads quads = new();

    // The cached Key, and the panel and its OrderVersion when the key was calculated. If the version is null, the key must be calculated again.
    private DrawKey key;
    private Panel? keyPanel;
    private int? keyVersion;

    // The version of the transform and the alpha of the parents when Draw was last called. With version -1, the geometry must be built again.
    private int builtTransformVersion = -1;
    private float builtParentAlpha;

    /// <summary>The widget's position in the drawing order, which also decides which object receives a touch.</summary>
    public DrawKey Key
    {
        get
        {
            var panel = Panel;
            var version = panel?.OrderVersion ?? 0;
            if (keyPanel == panel && keyVersion == version)
                return key;
            (keyPanel, keyVersion) = (panel, version);
            return key = panel?.GetKey(Depth) ?? DrawKey.Create(SortingLayers.Default, 0, 0, 0, Depth);
        }
    }

    /// <summary>Null for the usual material of this kind of widget. Several widgets may share one material.</summary>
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

    /// <summary>Values of the material for this widget alone, such as a mask texture. Other widgets may share the material.</summary>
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

    /// <summary>The name of the material's shader. Setting it doesn't change other widgets with the same material.</summary>
    public string Shader
    {
        get => ShownMaterial.Shader.Name;
        set
        {
            if (Shader != value)
                Material = WidgetMaterials.GetMaterial(value, Material);
        }
    }

    private protected virtual Material DefaultMaterial => Material.Plain;

    private protected Material ShownMaterial => Material ?? DefaultMaterial;

    void IDrawable.Draw(DrawList list)
    {
        if (!list.Camera.DrawsLayerOf(SceneObject) || Panel is { IsEnabledInScene: false })
            return;
        var parentAlpha = ParentAlpha;
        if (!(parentAlpha * Alpha > 0))
            return;
        var rebuild = builtTransformVersion != Transform.Version || builtParentAlpha != parentAlpha;
        (builtTransformVersion, builtParentAlpha) = (Transform.Version, parentAlpha);
        Draw(list, parentAlpha, rebuild);
    }

    /// <summary>Causes the geometry to be built again when the widget is next drawn.</summary>
    protected void Refresh() => builtTransformVersion = -1;

    /// <summary>
    /// Adds the widget's geometry to the empty quads, in local coordinates and with the widget's own colour, and sets their texture, if there is one.
    /// </summary>
    protected virtual void Fill(Quads to)
    {
    }

    protected override void OnEnable() => World.Module<Drawing>().Add(this);

    protected override void OnDisable() => World.Module<Drawing>().Remove(this);

    private protected virtual void Draw(DrawList list, float parentAlpha, bool rebuild)
    {
        if (rebuild)
        {
            quads.Clear();
            quads.Material = ShownMaterial;
            Fill(quads);
            quads.Transform(Transform.LocalToWorld);
            Fade(quads, parentAlpha);
        }
        // The texture may have been destroyed.
        if (quads.VertexCount > 0 && (quads.Texture == null || quads.Texture.Exists()))
            list.Add(Key, quads, Panel?.Clip);
    }

    /// <summary>Multiplies the alpha of each corner, which is the highest byte of its colour.</summary>
    private protected static void Fade(Quads quads, float alpha)
    {
        if (alpha >= 1)
            return;
        foreach (ref var corner in quads.Corners)
            corner.Rgba = corner.Rgba & 0xffffff | (uint)((corner.Rgba >> 24) * alpha + 0.5f) << 24;
    }
}
