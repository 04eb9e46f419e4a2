using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// A rectangle with looks, drawn by the nearest panel above. On its own it shows nothing and serves as a frame for
/// others. Derived kinds override <see cref="Fill"/> and call <see cref="Refresh"/> when their looks change: nothing
/// runs in frames in which nothing changed. <see cref="Component.Enabled"/> hides this widget alone.
/// </summary>
public partial class Widget : Area, ITinted
{
    private const float SameLength = 0.001f;

    private static readonly Vector2 SizeOfNothing = new(100, 100);

    [TemplateField]
    private float? ownWidth;

    [TemplateField]
    private float? ownHeight;

    private Color color = Color.White;

    /// <summary>In units of the object's own frame. Until it is set it is the natural width.</summary>
    public virtual float Width
    {
        get => Aspect > 0 && AspectFromHeight ? Height * Aspect : ownWidth ?? NaturalSize.X;
        set => Change(ref ownWidth, value);
    }

    /// <summary>In units of the object's own frame. Until it is set it is the natural height.</summary>
    public virtual float Height
    {
        get => Aspect > 0 && !AspectFromHeight ? Width / Aspect : ownHeight ?? NaturalSize.Y;
        set => Change(ref ownHeight, value);
    }

    public Vector2 Size
    {
        get => new(Width, Height);
        set => (Width, Height) = (value.X, value.Y);
    }

    /// <summary>Width by height that the widget keeps; 0 leaves both free.</summary>
    public float Aspect { get; set => Change(ref field, value); }

    /// <summary>Keeping the aspect, the width follows the height instead of the other way round.</summary>
    public bool AspectFromHeight { get; set => Change(ref field, value); }

    /// <summary>The point of the rectangle that lies on the object's place.</summary>
    public virtual Pivot Pivot { get; set => Change(ref field, value); } = Pivot.Center;

    /// <summary>The order among the panel's widgets: 24 bits with sign. Of equal ones the later created is in front.</summary>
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

    /// <summary>The size in which the looks are neither stretched nor squeezed.</summary>
    public virtual Vector2 NaturalSize => SizeOfNothing;

    /// <summary>Whether it can show now: enabled, on active objects, in no hidden panel, not faded out.</summary>
    public bool IsVisible => IsRunning && (Panel?.IsRunning ?? true) && FinalAlpha > 0;

    private protected override int Rank => 0;

    /// <summary>Takes the natural size at once.</summary>
    public virtual void MakePixelPerfect() => Size = NaturalSize;

    public override void FitInto(Vector2 min, Vector2 max)
    {
        var (low, high) = RectangleInParent;
        var scale = Transform.LocalScale;
        // A side that stays as it is may go on following its contents. Asked this way round, one that is no number gets one.
        if (!(MathF.Abs(max.X - min.X - (high.X - low.X)) <= SameLength) && scale.X != 0)
            Width = (max.X - min.X) / scale.X;
        if (!(MathF.Abs(max.Y - min.Y - (high.Y - low.Y)) <= SameLength) && scale.Y != 0)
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
}
