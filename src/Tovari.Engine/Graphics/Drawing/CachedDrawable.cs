using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// The cached geometry of a renderer and everything that a camera needs to place it. Valid until the renderer changes. Moves with the object.
/// </summary>
internal struct CachedDrawable(Quads quads, Transform place, DrawKey key)
{
    public Quads? Quads = quads;
    public DrawKey Key = key;
    public long Version;
    public Vector4 Sphere;
    public Vector3 Anchor;
    public int LayerMask;

    private readonly Transform place = place;
    private readonly Bounds box = quads.Box;
    private readonly long looks = quads.Version - place.Version;
    private int placeVersion = place.Version - 1;

    public void Follow()
    {
        if (placeVersion == place.Version)
            return;
        placeVersion = place.Version;
        LayerMask = RenderLayers.MaskOf(place.Layer);
        ref readonly var toWorld = ref place.ToWorld;
        (Version, Sphere, Anchor) = (looks + placeVersion, box.SphereAt(toWorld), toWorld.Translation);
    }
}
