using Tovari.Engine;

namespace Tovari;

/// <summary>A window that shows a page, such as help, terms or news.</summary>
public class GUIWebView : GUIFullScreenWindowStackableView
{
    public URLType Type { get; private set; }

    /// <summary>Values that are inserted into the address of the page.</summary>
    public object[] Args { get; private set; } = [];

    protected override StackableWindowType WindowType => StackableWindowType.WebView;

    protected override bool IsEnableWindowTitle => WindowTitle.Length > 0;

    /// <summary>Must be called before the view is created.</summary>
    public void SetTitleAndURL(URLType type, params object[] args)
    {
        (Type, Args) = (type, args);
        WindowTitle = type.ToTitle() ?? "";
        TemplatePathList.Add(type.GetTemplatePath());
    }

    protected override void CreateWindow(string path, SceneObject child)
    {
        base.CreateWindow(path, child);
        // The frame is in front of the contents, but the tabs must be in front of the bar at the top of the frame.
        if (child.GetComponentInNamedChild<Panel>("TabsOnBar", includeInactive: true) is { } tabs)
            tabs.Depth = RootObject!.GetComponent<Panel>()!.Depth + 1;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        VKUIWebViewComponent.Create(RootObject!, Type, Back, Args);
    }
}

public class GUIWebViewAction : GUISharedViewAction<GUIWebView>
{
    public GUIWebViewAction(URLType type, params object[] args) => View.SetTitleAndURL(type, args);

    [UIAction(UIActionType.NewsWebViewUIAction)]
    public static GUIController CreateNews() => new GUIWebViewAction(URLType.News);

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        if (View.Type != URLType.News)
            return;
        BatchCountManager.Instance.UpdateBatchCounts(NotifyCountType.News, 0);
        WebViewNews.MarkRead();
    }
}
