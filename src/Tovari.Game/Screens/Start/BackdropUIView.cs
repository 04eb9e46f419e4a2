namespace Tovari;

/// <summary>The background for dialogs that open while no town is loaded. The next main display replaces it.</summary>
internal class BackdropUIView : GUISafeFixedView
{
    public BackdropUIView() => TemplatePathList.Add(GUITemplatePaths.BACKDROP);

    /// <summary>Opens the background, except on the title screen, which has its own. A title that is about to close doesn't count.</summary>
    public static void Open()
    {
        if (GUIViewNGUI.GetFirstView<TitleScreenUIView>() is not { IsLeaving: false })
            new BackdropUIView().Create();
    }
}
