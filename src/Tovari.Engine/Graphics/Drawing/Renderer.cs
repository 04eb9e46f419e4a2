namespace Tovari.Engine;

/// <summary>
/// What shows an object. <see cref="Component.Enabled"/> hides the renderer alone, whatever the object's active flag.
/// A kind of renderer builds its geometry in <see cref="Fill"/>, which runs again only after <see cref="Refresh"/> was
/// called.
/// </summary>
public abstract class Renderer : Component, IDrawable, ITinted
{
    private readonly Quads quads = new();
    private Color color = Color.White;
    private int sortingLayer = SortingLayers.Default;
    private int sortingOrder;
    private DrawKey? keyInPanel;
    private DrawKey key = DrawKey.Of(SortingLayers.Default, 0);
    private Transform place = null!;
    private int builtPlace;
    private bool isOutdated = true;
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
            FindKey();
        }
    }

    [SortingLayer]
    public string SortingLayerName
    {
        get => SortingLayers.NameOf(sortingLayer);
        set => SortingLayer = SortingLayers.IdOf(value);
    }

    /// <summary>The order within the layer: 16 bits with sign.</summary>
    public int SortingOrder
    {
        get => sortingOrder;
        set
        {
            sortingOrder = (short)value;
            FindKey();
        }
    }

    /// <summary>A place among the widgets of a panel instead of layer and order; null goes back to these.</summary>
    public DrawKey? KeyInPanel
    {
        get => keyInPanel;
        set
        {
            keyInPanel = value;
            FindKey();
        }
    }

    /// <summary>The place in the order of drawing that counts now.</summary>
    public DrawKey Key => key;

    /// <summary>Null draws as a plain sprite. May be shared with others.</summary>
    [TemplateField]
    public Material? Material
    {
        get => quads.Material;
        set
        {
            quads.Material = value;
            Wake();
        }
    }

    /// <summary>Values for this renderer alone on a shared material. Equal values don't split a batch.</summary>
    [TemplateField]
    public MaterialValues? Values
    {
        get => quads.Values;
        set
        {
            quads.Values = value;
            Wake();
        }
    }

    /// <summary>Cuts what it shows; null shows all.</summary>
    public Clip? Clip
    {
        get => clip;
        set
        {
            clip = value;
            Wake();
        }
    }

    /// <summary>What a picture taken now would show of it, in world space.</summary>
    internal Vertex[] Drawn
    {
        get
        {
            if (drawing != null)
                BringUpToDate();
            var drawn = new Vertex[quads.CornerCount];
            quads.CopyTo(drawn);
            return drawn;
        }
    }

    /// <summary>True when <see cref="Fill"/> gives corners in world space, false in the object's own space.</summary>
    protected virtual bool FillsWorld => false;

    /// <summary>Adds the geometry to the empty quads and sets their texture.</summary>
    protected abstract void Fill(Quads to);

    /// <summary>Has the geometry built anew before the next picture.</summary>
    protected void Refresh()
    {
        isOutdated = true;
        Wake();
    }

    protected override void OnEnable() => Appear();

    protected override void OnDisable() => Vanish();

    /// <summary>Takes part in drawing from now on.</summary>
    private protected void Appear()
    {
        place = Transform;
        drawing = World.Module<Drawing>();
        drawing.Add(this);
    }

    private protected void Vanish() => World.Module<Drawing>().Remove(this);

    private protected void DrawTo(DrawList list)
    {
        BringUpToDate();
        if ((RenderLayers.MaskOf(place.Layer) & list.LayerMask) != 0)
            list.Add(key, quads, clip);
    }

    private void FindKey()
    {
        key = keyInPanel ?? DrawKey.Of(sortingLayer, sortingOrder);
        Wake();
    }

    private void BringUpToDate()
    {
        if (isOutdated || FillsWorld && builtPlace != place.Version)
            Rebuild();
    }

    private void Rebuild()
    {
        (isOutdated, builtPlace) = (false, place.Version);
        quads.Clear();
        (quads.Frame, quads.Anchor) = (FillsWorld ? null : place, place.Position);
        Fill(quads);
    }

    // A renderer that shows the same as before isn't asked by the cameras, even when its object moves. So whatever changes
    // its looks must call Wake.

    private Drawing? drawing;
    private bool isResting;
    private int restingPlace;

    void IDrawable.Draw(DrawList list)
    {
        DrawTo(list);
        // Clips and values change without a word; some geometry asks to be built anew each time.
        if (clip != null || quads.Values != null || isOutdated)
            return;
        isResting = true;
        restingPlace = drawing!.Rest(new RestingShape(quads, place, key));
    }

    /// <summary>Has the cameras ask again.</summary>
    private void Wake()
    {
        if (!isResting)
            return;
        isResting = false;
        drawing!.Wake(this, ref restingPlace);
    }
}
