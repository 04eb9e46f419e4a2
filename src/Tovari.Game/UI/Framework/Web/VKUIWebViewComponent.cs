using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Shows a page inside a window. The game carries its own pages as texts, so that help and terms can be read without a
/// connection; a server's page takes their place when it arrives. What is for browsers opens in the system's.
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

    /// <summary>The name of one of the game's own, or an address on the server.</summary>
    private string page = "";

    /// <summary>The last address that was asked for. What was asked for before may come later.</summary>
    private string wanted = "";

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
        if (GameEnvironment.GetVokSettings().UseNetWork)
            Fetch(GameEnvironment.GetServerInfo().GetURL(type, args));
    }

    /// <summary>Goes to another page of the game, to one of the world outside, or passes on what the page asks of the game.</summary>
    public void Follow(string address)
    {
        // A path from the root of the server would count as a file of this machine.
        if (address is ['/', not '/', ..] || !Uri.TryCreate(address, UriKind.Absolute, out var uri))
        {
            Open(Uri.TryCreate(page, UriKind.Absolute, out var here) ? new Uri(here, address).AbsoluteUri : address, isNew: true);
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
            Open(former, isNew: false);
        else
            closeViewAction.Call();
    }

    /// <param name="isNew">The player can come back from it to the present page.</param>
    private void Open(string name, bool isNew)
    {
        if (Uri.TryCreate(name, UriKind.Absolute, out _))
        {
            Fetch(name, isNew);
            return;
        }
        if (isNew)
            formerPages.Push(page);
        Show(name);
    }

    /// <summary>Until it arrives, and if it doesn't, the present page stays.</summary>
    private void Fetch(string address, bool isNew = false)
    {
        var former = page;
        wanted = address;
        StartCoroutine(WebPage.Fetch(address, received =>
        {
            // The player may have gone on meanwhile.
            if (received == null || page != former || wanted != address)
                return;
            if (isNew)
                formerPages.Push(former);
            page = address;
            Write(received);
        }));
    }

    private void Show(string name)
    {
        page = name;
        var asset = Resources2.Load<TextAsset>(PageFolder + name, allowNull: true);
        Write(asset?.Text ?? UIStrings.Get(GameEnvironment.GetVokSettings().UseNetWork ? "PAGE_MISSING" : "PAGE_NEEDS_NETWORK"));
        if (asset != null)
            Resources2.Release(asset);
    }

    private void Write(string written)
    {
        if (!text.Exists())
            return;
        text.Text = Ink + written;
        if (list.Exists())
            list.ResetPosition();
    }
}
