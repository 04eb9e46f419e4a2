namespace Tovari;

/// <summary>A celebration that ends by itself, or by a tap. What it celebrates is done by then.</summary>
public abstract class GeneralShowUIView : GUIFullScreenStackableView
{
    /// <summary>Once: the end of the show and a tap may come together.</summary>
    public void Leave()
    {
        if (!IsDestroying && !IsWindowStackEmpty && LastViewStack() == this)
            Back();
    }
}
