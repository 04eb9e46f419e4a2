namespace Tovari;

/// <summary>Lies behind dialogs that come while there is no town. The next main display takes its place.</summary>
internal class BackdropUIView : GUISafeFixedView
{
    public BackdropUIView() => TemplatePathList.Add(GUITemplatePaths.BACKDROP);

    /// <summary>The title has a land of its own, unless it is about to go.</summary>
    public static void Open()
    {
        if (GUIViewNGUI.GetFirstView<TitleScreenUIView>() is not { IsLeaving: false })
            new BackdropUIView().Create();
    }
}
