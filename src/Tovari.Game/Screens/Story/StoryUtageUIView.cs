using Tovari.Engine;

namespace Tovari;

/// <summary>Shows a story scene. Closes other views when it opens.</summary>
public class StoryUtageUIView : GUIView
{
    /// <summary>The scene's name, for the log of opened screens.</summary>
    public string AddLogName { get; set; } = "";

    public ScenarioPlayer ScenarioPlayer => RootObject!.GetComponentInChildren<ScenarioPlayer>()!;

    internal override bool CoversField => true;

    protected override string BaseLogName => base.BaseLogName + "," + AddLogName;

    public void RemoveSkipButtons()
    {
        foreach (var window in RootObject!.GetComponentsInChildren<ScenarioWindow>(includeInactive: true))
            window.RemoveSkipButton();
    }

    protected override SceneObject[] CreateInternal()
    {
        CloseAll(destroyImmediate: false);
        return base.CreateInternal();
    }

    protected override void OnDestroying(ClosingEventArgs e)
    {
    }
}
