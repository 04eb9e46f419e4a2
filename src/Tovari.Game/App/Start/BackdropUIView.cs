namespace Tovari;

/// <summary>Lies behind dialogs that come while there is no town. The next main display takes its place.</summary>
internal class BackdropUIView : GUISafeFixedView
{
    public BackdropUIView() => TemplatePathList.Add(GUITemplatePaths.BACKDROP);

    /// <summary>The title has a land of its own.</summary>
    public static void Open()
    {
        if (GUIViewNGUI.GetFirstView<TitleScreenUIView>() == null)
            new BackdropUIView().Create();
    }
}
