namespace Tovari;

/// <summary>The display over the home base.</summary>
public partial class BuildMainUIView : GUIFixedView
{
    public BuildMainUIView() => TemplatePathList.Add(GUITemplatePaths.BUILD_MAIN_GAUGES);

    /// <summary>Ends the row of screens that open by themselves; nothing to end without such a display.</summary>
    public static void StopAutoPerform()
    {
    }
}
