namespace Tovari;

/// <summary>A view that celebrates a change which has already been made. Closes automatically or by a tap.</summary>
public abstract class GeneralShowUIView : GUIFullScreenStackableView
{
    /// <summary>Closes the view only once, because the end of the animation and a tap may come together.</summary>
    public void Leave()
    {
        if (!IsDestroying && !IsWindowStackEmpty && LastViewStack() == this)
            Back();
    }
}
