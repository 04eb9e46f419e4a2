using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Shows a page inside a window. The game carries its own pages as texts, so that help and terms can be read without a
/// connection; what only a server has opens in the system's browser.
/// </summary>
public class VKUIWebViewComponent : Component
{
    private const string PageFolder = "UI/Pages/";

    /// <summary>The colour of what a page leaves uncoloured.</summary>
    private const string Ink = "[4a3548]";

    /// <summary>Takes the page's text.</summary>
    [TemplateField] public Label? text;
    [TemplateField] private ScrollView? list;
    [TemplateField] private PageLinkComponent? links;

    private readonly Stack<string> formerPages = new();
    private string page = "";
    private Action? closeViewAction;
    private VKUIButtonComponent? backButton;

    /// <summary>The object's own component, or one in the frame that is made for pages.</summary>
    public static VKUIWebViewComponent Create(SceneObject it, URLType type, Action closeViewAction, params object[] args)
    {
        var component = it.GetComponentInChildren<VKUIWebViewComponent>(includeInactive: true) ?? it.AddComponent<VKUIWebViewComponent>();
        component.Load(type, closeViewAction, args);
        return component;
    }

    public void Load(URLType type, Action closeViewAction, params object[] args)
    {
        this.closeViewAction = closeViewAction;
        RegisterClickEvent();
        Show(type.ToPage().ToString());
        if (type == URLType.News && SceneObject.GetComponent<NewsWebViewComponent>() == null)
            SceneObject.AddComponent<NewsWebViewComponent>();
    }

    /// <summary>Goes to another page of the game, to one of the world outside, or passes on what the page asks of the game.</summary>
    public void Follow(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri))
        {
            formerPages.Push(page);
            Show(address);
        }
        else if (uri.Scheme is "http" or "https")
        {
            ApplicationUtils.ConfirmOpenURL(SceneObject, address);
        }
        else
        {
            OnReceivedMessage(new WebViewMessage(uri));
        }
    }

    public void Hide() => SceneObject.SetActive(false);

    public void RegisterClickEvent()
    {
        ClearClickEvent();
        var window = SceneObject.GetComponentInParent<VKUIWindowComponent>(includeInactive: true)?.SceneObject ?? SceneObject;
        backButton = window.GetComponentInNamedChild<VKUIButtonComponent>("BackButton", includeInactive: true);
        if (backButton != null)
            backButton.ClickEvent += _ => GoBack();
    }

    public void ClearClickEvent()
    {
        if (backButton.Exists())
            backButton.ClearEvents();
    }

    protected override void OnCreate()
    {
        if (links.Exists())
            links.LinkClicked += Follow;
    }

    protected override void OnDestroy() => ClearClickEvent();

    private void OnReceivedMessage(WebViewMessage message)
    {
        LogService.LogInfo(message.RawMessage);
        foreach (var handler in SceneObject.GetComponents<IVKUIWebViewEventHandler>())
            handler.OnReceivedMessage(this, message);
    }

    private void GoBack()
    {
        if (formerPages.TryPop(out var former))
            Show(former);
        else
            closeViewAction.Call();
    }

    private void Show(string name)
    {
        page = name;
        if (!text.Exists())
            return;
        var asset = Resources2.Load<TextAsset>(PageFolder + name, allowNull: true);
        text.Text = Ink + (asset?.Text ?? UIUtils.GetUIString("PAGE_NEEDS_NETWORK"));
        if (list.Exists())
            list.ResetPosition();
        if (asset != null)
            Resources2.Release(asset);
    }
}
