using System.Numerics;

namespace Tovari.Engine;

/// <summary>
/// The cached geometry of a renderer and everything that a camera needs to place it. Valid until the renderer changes. Moves with the object.
/// </summary>
internal struct CachedDrawable(Quads quads, Transform transform, DrawKey key)
{
    /// <summary>Null if no geometry is cached. Cameras must then call <see cref="IDrawable.Draw"/>.</summary>
    public Quads? Quads = quads;
    public DrawKey Key = key;
    public long Version;
    public Vector4 BoundingSphere;
    public Vector3 SortingPoint;
    public int LayerMask;

    private readonly Transform transform = transform;
    private readonly Bounds box = quads.Box;

    // UpdatePosition adds the current version of the transform, which changes when the object moves.
    private readonly long versionWithoutTransform = quads.Version - transform.Version;

    // An outdated version at first, so that the first call of UpdatePosition doesn't return early.
    private int transformVersion = transform.Version - 1;

    public void UpdatePosition()
    {
        if (transformVersion == transform.Version)
            return;
        transformVersion = transform.Version;
        LayerMask = RenderLayers.MaskOf(transform.Layer);
        ref readonly var toWorld = ref transform.LocalToWorldRef;
        (Version, BoundingSphere, SortingPoint) = (versionWithoutTransform + transformVersion, box.GetBoundingSphere(toWorld), toWorld.Translation);
    }
}
