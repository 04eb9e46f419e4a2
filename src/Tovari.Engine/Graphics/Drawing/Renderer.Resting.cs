namespace Tovari.Engine;

/// <summary>
/// A renderer that shows the same as before isn't asked by the cameras, even when its object moves. So whatever changes
/// its looks must call <see cref="Wake"/>.
/// </summary>
public abstract partial class Renderer
{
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
