namespace Tovari;

/// <summary>Plays the scenes of the story.</summary>
public partial class StoryUtageUIView : GUIView
{
    protected override void OnDestroying(ClosingEventArgs e)
    {
    }
}
