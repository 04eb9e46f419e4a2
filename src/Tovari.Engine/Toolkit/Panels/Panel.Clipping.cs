using System.Numerics;

namespace Tovari.Engine;

/// <summary>The part of the panel that can be seen.</summary>
public sealed partial class Panel
{
    private readonly Clip clip = new();
    private int clipVersion;
    private int clipPlace = -1;
    private int clipOuterVersion;

    /// <summary>Cuts all widgets below at the panel's rectangle, which lies in the clips of the panels above.</summary>
    public bool Clips { get; set => Reclip(ref field, value); }

    /// <summary>Of the rectangle, which has the object in its middle while <see cref="ClipOffset"/> is 0.</summary>
    public Vector2 ClipSize { get; set => Reclip(ref field, value); } = new(200, 200);

    /// <summary>Moves the rectangle; a list moves its panel one way and this the other.</summary>
    public Vector2 ClipOffset { get; set => Reclip(ref field, value); }

    /// <summary>Without clipping a panel is as large as the screen.</summary>
    public override Vector2 Min => Clips ? ClipOffset - ClipSize / 2 : FromRoot(0);

    public override Vector2 Max => Clips ? ClipOffset + ClipSize / 2 : FromRoot(2);

    /// <summary>What cuts the widgets of this panel; null when nothing does.</summary>
    public Clip? Clip
    {
        get
        {
            var outerPanel = Above?.Panel;
            var outer = outerPanel?.Clip;
            if (!Clips)
            {
                // Whoever lies in this panel must learn of changes above it.
                clipVersion = outerPanel?.clipVersion ?? 0;
                return outer;
            }
            var outerVersion = outer == null ? 0 : outerPanel!.clipVersion;
            if (clipPlace == Transform.Version && clipOuterVersion == outerVersion)
                return clip;
            (clipPlace, clipOuterVersion) = (Transform.Version, outerVersion);
            clipVersion++;
            clip.Set(Transform.LocalToWorld, Min, Max, outer);
            return clip;
        }
    }

    /// <summary>Whether a point of the panel's plane lies where its widgets are seen; what isn't seen takes no touch.</summary>
    public bool Shows(Vector3 world) => Clip?.Contains(world) ?? true;

    /// <summary>Without clipping a panel has no size of its own and stays as it is.</summary>
    public override void FitInto(Vector2 min, Vector2 max)
    {
        if (!Clips)
            return;
        var scale = new Vector2(Transform.LocalScale.X, Transform.LocalScale.Y);
        ClipSize = (max - min) / scale;
        Transform.LocalPosition = new Vector3((min + max) / 2 - ClipOffset * scale, Transform.LocalPosition.Z);
    }

    private Vector2 FromRoot(int corner)
    {
        if (Above?.Root is not { } root)
            return Vector2.Zero;
        Span<Vector3> corners = stackalloc Vector3[4];
        root.GetWorldCorners(corners);
        var point = Transform.InverseTransformPoint(corners[corner]);
        return new Vector2(point.X, point.Y);
    }

    private void Reclip<T>(ref T field, T value)
    {
        field = value;
        clipPlace = -1;
    }
}
