using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// A rectangle with looks, drawn by the nearest panel above. On its own it shows nothing and serves as a frame for
/// others. Derived kinds override <see cref="Fill"/> and call <see cref="Refresh"/> when their looks change: nothing
/// runs in frames in which nothing changed. <see cref="Component.Enabled"/> hides this widget alone.
/// </summary>
public partial class Widget : Area, ITinted
{
    private static readonly Vector2 SizeOfNothing = new(100, 100);

    [TemplateField]
    private Vector2? ownSize;

    private Color color = Color.White;

    /// <summary>Width and height in units of the object's own frame. Until they are set it is the natural size.</summary>
    public virtual Vector2 Size
    {
        get => ownSize ?? NaturalSize;
        set
        {
            value = KeepAspect(value);
            if (ownSize == value)
                return;
            ownSize = value;
            Refresh();
        }
    }

    public float Width
    {
        get => Size.X;
        set => Size = Size with { X = value };
    }

    public float Height
    {
        get => Size.Y;
        set => Size = Size with { Y = value };
    }

    /// <summary>Width by height that the size keeps; 0 leaves both free.</summary>
    public float Aspect { get; set; }

    /// <summary>Keeping the aspect, the height follows the width, or the other way round.</summary>
    public bool AspectFromHeight { get; set; }

    /// <summary>The point of the rectangle that lies on the object's place.</summary>
    public virtual Pivot Pivot { get; set => Change(ref field, value); } = Pivot.Center;

    /// <summary>The order among the panel's widgets: 24 bits with sign. Of equal ones the later created is in front.</summary>
    public int Depth
    {
        get;
        set
        {
            field = value;
            keyVersion = -1;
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

    /// <summary>The size in which the looks are neither stretched nor squeezed; the widget's own where there is none.</summary>
    public virtual Vector2 NaturalSize => ownSize ?? SizeOfNothing;

    /// <summary>Whether it can show now: enabled, on active objects, in no hidden panel, not faded out.</summary>
    public bool IsVisible => IsRunning && (Panel?.IsRunning ?? true) && FinalAlpha > 0;

    private protected override int Rank => 0;

    /// <summary>Takes the natural size at once.</summary>
    public void MakePixelPerfect() => Size = NaturalSize;

    public override void FitInto(Vector2 min, Vector2 max)
    {
        var scale = Transform.LocalScale;
        Size = (max - min) / new Vector2(scale.X == 0 ? 1 : scale.X, scale.Y == 0 ? 1 : scale.Y);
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

    private Vector2 KeepAspect(Vector2 wanted)
    {
        if (!(Aspect > 0))
            return wanted;
        return AspectFromHeight ? wanted with { X = wanted.Y * Aspect } : wanted with { Y = wanted.X / Aspect };
    }
}
