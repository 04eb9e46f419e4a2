namespace Tovari.Engine;

/// <summary>
/// Base class of components that draw an object. Subclasses build their geometry in <see cref="Fill"/>, and call <see cref="Refresh"/> when it must
/// be built again. Setting <see cref="Component.Enabled"/> to false hides the renderer but not the rest of the object.
/// </summary>
public abstract class Renderer : Component, IDrawable, ITinted
{
    private readonly Quads quads = new();
    private Color color = Color.White;
    private int sortingLayer = SortingLayers.Default;
    private int sortingOrder;
    private DrawKey? keyInPanel;
    private DrawKey key = DrawKey.Create(SortingLayers.Default, 0);
    private Transform cachedTransform = null!;
    private int transformVersionWhenBuilt;
    private bool isGeometryOutdated = true;
    private Clip? clip;

    public Color Color
    {
        get => color;
        set
        {
            if (color == value)
                return;
            color = value;
            Refresh();
        }
    }

    /// <summary>The id of the layer, see <see cref="SortingLayers"/>.</summary>
    public int SortingLayer
    {
        get => sortingLayer;
        set
        {
            sortingLayer = value;
            UpdateKey();
        }
    }

    [SortingLayer]
    public string SortingLayerName
    {
        get => SortingLayers.NameOf(sortingLayer);
        set => SortingLayer = SortingLayers.IdOf(value);
    }

    /// <summary>The order within the layer, a signed 16-bit number.</summary>
    public int SortingOrder
    {
        get => sortingOrder;
        set
        {
            sortingOrder = (short)value;
            UpdateKey();
        }
    }

    /// <summary>A position among the widgets of a panel. Null to use layer and order instead.</summary>
    public DrawKey? KeyInPanel
    {
        get => keyInPanel;
        set
        {
            keyInPanel = value;
            UpdateKey();
        }
    }

    /// <summary>The current position in the drawing order.</summary>
    public DrawKey Key => key;

    /// <summary>
    /// Null to draw the texture times the colour, or only the colour if there is no texture. Can be shared with other renderers.
    /// </summary>
    [TemplateField]
    public Material? Material
    {
        get => quads.Material;
        set
        {
            quads.Material = value;
            InvalidateCache();
        }
    }

    /// <summary>Values that replace those of the material, for this renderer only. Renderers with equal values can still share a batch.</summary>
    [TemplateField]
    public MaterialValues? Values
    {
        get => quads.Values;
        set
        {
            quads.Values = value;
            InvalidateCache();
        }
    }

    /// <summary>Limits the visible part; null for no limit.</summary>
    public Clip? Clip
    {
        get => clip;
        set
        {
            clip = value;
            InvalidateCache();
        }
    }

    /// <summary>The current corners, in world space.</summary>
    internal Vertex[] DrawnCorners
    {
        get
        {
            // Before the first call of StartDrawing, cachedTransform is null, and the geometry can't be built.
            if (drawing != null)
                RebuildIfOutdated();
            var drawn = new Vertex[quads.VertexCount];
            quads.CopyTo(drawn);
            return drawn;
        }
    }

    /// <summary>
    /// Whether <see cref="Fill"/> adds corners in world space instead of local space. Such subclasses must implement <see cref="IDrawable.Draw"/>
    /// without the cache, because <see cref="Fill"/> must be called again after the object has moved.
    /// </summary>
    protected virtual bool FillsInWorldSpace => false;

    /// <summary>Adds the geometry to the empty quads and sets their texture, if there is one.</summary>
    protected abstract void Fill(Quads to);

    /// <summary>Causes the geometry to be built again when the renderer is next drawn.</summary>
    protected void Refresh()
    {
        isGeometryOutdated = true;
        InvalidateCache();
    }

    protected override void OnEnable() => StartDrawing();

    protected override void OnDisable() => StopDrawing();

    private protected void StartDrawing()
    {
        cachedTransform = Transform;
        drawing = World.Module<Drawing>();
        drawing.Add(this);
    }

    private protected void StopDrawing() => World.Module<Drawing>().Remove(this);

    private protected void AddQuadsTo(DrawList list)
    {
        RebuildIfOutdated();
        if ((RenderLayers.MaskOf(cachedTransform.Layer) & list.LayerMask) != 0)
            list.Add(key, quads, clip);
    }

    private void UpdateKey()
    {
        key = keyInPanel ?? DrawKey.Create(sortingLayer, sortingOrder);
        InvalidateCache();
    }

    private void RebuildIfOutdated()
    {
        if (isGeometryOutdated || FillsInWorldSpace && transformVersionWhenBuilt != cachedTransform.Version)
            Rebuild();
    }

    private void Rebuild()
    {
        (isGeometryOutdated, transformVersionWhenBuilt) = (false, cachedTransform.Version);
        quads.Clear();
        (quads.CornerSpace, quads.SortingPoint) = (FillsInWorldSpace ? null : cachedTransform, cachedTransform.Position);
        Fill(quads);
    }

    // Cameras draw cached geometry without calling the renderer, even if its object has moved. So every setter must call InvalidateCache.

    private Drawing? drawing;
    private bool isCached;
    private int cacheIndex;

    void IDrawable.Draw(DrawList list)
    {
        AddQuadsTo(list);
        // Not cached: clips and values can change without notice, and if Fill has called Refresh, the geometry must be built again.
        if (clip != null || quads.Values != null || isGeometryOutdated)
            return;
        isCached = true;
        cacheIndex = drawing!.CacheCurrentDrawable(new CachedDrawable(quads, cachedTransform, key));
    }

    /// <summary>Discards the cached geometry, so that cameras call the renderer again.</summary>
    private void InvalidateCache()
    {
        if (!isCached)
            return;
        isCached = false;
        drawing!.ClearCache(this, ref cacheIndex);
    }
}
