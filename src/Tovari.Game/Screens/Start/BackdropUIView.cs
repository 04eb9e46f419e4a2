namespace Tovari;

/// <summary>The background for dialogs that open while no town is loaded. It closes when a main display, such as the home screen, opens.</summary>
internal class BackdropUIView : GUISafeFixedView
{
    public BackdropUIView() => TemplatePathList.Add(GUITemplatePaths.BACKDROP);

    /// <summary>Opens the background, unless the title screen is open, which has its own.</summary>
    public static void Open()
    {
        if (GUIViewNGUI.GetFirstView<TitleScreenUIView>() is not { IsClosing: false })
            new BackdropUIView().Create();
    }
}
