namespace Tovari;

/// <summary>Celebrates a new or improved general. Closes automatically or by a tap.</summary>
public abstract class GeneralShowUIView : GUIFullScreenStackableView
{
    /// <summary>Closes the view only once, even if the player taps at the end of the animation.</summary>
    public void CloseOnce()
    {
        if (!IsDestroying && !IsWindowStackEmpty && LastViewStack() == this)
            Back();
    }
}
