using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Shows a page inside a window. The game contains pages, so that help and terms can be read offline. If the server has its own version of the first
/// page, this version replaces the one in the game as soon as it is loaded. Web links open in the browser of the system.
/// </summary>
public class VKUIWebViewComponent : Component
{
    private const string PageFolder = "UI/Pages/";

    private const string DefaultTextColor = "[4a3548]";

    [TemplateField] public Label? text;
    [TemplateField] private ScrollView? list;
    [TemplateField] private PageLinkComponent? links;

    private readonly Stack<string> previousPages = new();

    /// <summary>The name of the current page, or its address if it comes from the server.</summary>
    private string page = "";

    /// <summary>The last requested address. Responses to earlier requests can arrive later and are ignored.</summary>
    private string requestedAddress = "";

    private Action? closeViewAction;
    private VKUIButtonComponent? backButton;

    private bool IsEmpty => text.Exists() && text.Text == DefaultTextColor;

    /// <summary>Loads a page into the existing component on the object or below it, or into a new one.</summary>
    public static VKUIWebViewComponent Create(SceneObject sceneObject, URLType type, Action closeViewAction, params object[] args)
    {
        var component = sceneObject.GetComponentInChildren<VKUIWebViewComponent>(includeInactive: true) ?? sceneObject.AddComponent<VKUIWebViewComponent>();
        component.Load(type, closeViewAction, args);
        return component;
    }

    public void Load(URLType type, Action closeViewAction, params object[] args)
    {
        this.closeViewAction = closeViewAction;
        RegisterClickEvent();
        var useNetwork = GameEnvironment.GetVokSettings().UseNetWork;
        Show(type.GetTypeWithSamePage().ToString(), isRequested: useNetwork);
        if (type == URLType.News && SceneObject.GetComponent<NewsWebViewComponent>() == null)
            SceneObject.AddComponent<NewsWebViewComponent>();
        if (useNetwork)
            Fetch(GameEnvironment.GetServerInfo().GetURL(type, args));
    }

    /// <summary>Follows a link: opens another page of the game or server, opens the browser, or passes a message from the page to the game.</summary>
    public void FollowLink(string address)
    {
        // On some systems, Uri treats a path that begins with a slash as a local file, but here it is a path on the server.
        if (address is ['/', not '/', ..] || !Uri.TryCreate(address, UriKind.Absolute, out var uri))
        {
            Open(Uri.TryCreate(page, UriKind.Absolute, out var currentAddress) ? new Uri(currentAddress, address).AbsoluteUri : address, addToHistory: true);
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

    /// <summary>Makes the back button of the window return to the previous page, or close the window if there is none.</summary>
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
            links.LinkClicked += FollowLink;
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
        if (previousPages.TryPop(out var previousPage))
            Open(previousPage, addToHistory: false);
        else
            closeViewAction.Call();
    }

    /// <param name="addToHistory">Whether to add the current page to the history.</param>
    private void Open(string nameOrAddress, bool addToHistory)
    {
        if (Uri.TryCreate(nameOrAddress, UriKind.Absolute, out _))
        {
            Fetch(nameOrAddress, addToHistory);
            return;
        }
        if (addToHistory)
            AddToHistory(nameOrAddress);
        Show(nameOrAddress);
    }

    /// <summary>
    /// Adds the current page to the history. If the player returns to the first page, clears the history, so that the back button closes the window.
    /// </summary>
    private void AddToHistory(string nextPage)
    {
        previousPages.Push(page);
        if (previousPages.Last() == nextPage)
            previousPages.Clear();
    }

    /// <summary>Loads a page from the server. The current page remains visible during loading, and if loading fails.</summary>
    private void Fetch(string address, bool addToHistory = false)
    {
        var previousPage = page;
        requestedAddress = address;
        StartCoroutine(WebPageLoader.Fetch(address, received =>
        {
            // The player may have opened another page in the meantime.
            if (page != previousPage || requestedAddress != address)
                return;
            if (received == null)
            {
                if (IsEmpty)
                    Show(page);
                return;
            }
            if (addToHistory)
                AddToHistory(address);
            page = address;
            SetText(received);
        }));
    }

    /// <summary>Shows a page of the game. If the game doesn't contain the page, shows a message.</summary>
    /// <param name="isRequested">Whether the page is also being loaded from the server. It then stays empty instead of showing the message.</param>
    private void Show(string name, bool isRequested = false)
    {
        page = name;
        var asset = Resources2.Load<TextAsset>(PageFolder + name, allowNull: true);
        SetText(asset?.Text ?? (isRequested ? "" : UIStrings.Get(GameEnvironment.GetVokSettings().UseNetWork ? "PAGE_MISSING" : "PAGE_NEEDS_NETWORK")));
        if (asset != null)
            Resources2.Release(asset);
    }

    private void SetText(string content)
    {
        if (!text.Exists())
            return;
        text.Text = DefaultTextColor + content;
        if (list.Exists())
            list.ResetPosition();
    }
}
