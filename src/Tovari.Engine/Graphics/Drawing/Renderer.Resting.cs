namespace Tovari.Engine;

/// <summary>
/// A renderer that shows the same as before isn't asked by the cameras. So whatever changes its looks must call
/// <see cref="Wake"/>, and its transform does so too.
/// </summary>
public abstract partial class Renderer
{
    private Drawing? drawing;
    private Renderer? nextOnObject;
    private bool isResting;
    private int restingPlace;

    /// <summary>Each change of the object's place or layer wakes the renderers on it.</summary>
    internal static void WakeAll(Renderer? first)
    {
        for (var renderer = first; renderer != null; renderer = renderer.nextOnObject)
            renderer.Wake();
    }

    void IDrawable.Draw(DrawList list)
    {
        DrawTo(list);
        // Clips and values change without a word; some geometry asks to be built anew each time.
        if (clip != null || quads.Values != null || placeVersion != place.Version)
            return;
        quads.Measure();
        isResting = true;
        restingPlace = drawing!.Rest(new RestingShape
        {
            Quads = quads,
            Version = quads.Version,
            Key = key,
            Sphere = quads.Sphere,
            Anchor = quads.Anchor,
            LayerMask = layerMask,
        });
    }

    /// <summary>Has the cameras ask again.</summary>
    private void Wake()
    {
        if (!isResting)
            return;
        isResting = false;
        drawing!.Wake(this, ref restingPlace);
    }

    private void FollowTransform()
    {
        (nextOnObject, place.FirstRenderer) = (place.FirstRenderer, this);
        Wake();
    }

    private void LeaveTransform()
    {
        if (place.FirstRenderer == this)
            place.FirstRenderer = nextOnObject;
        for (var other = place.FirstRenderer; other != null; other = other.nextOnObject)
        {
            if (other.nextOnObject == this)
                other.nextOnObject = nextOnObject;
        }
        nextOnObject = null;
    }
}
