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
    public Label? text;

    public ScrollView? list;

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
        if (!text.Exists())
            return;
        var page = Resources2.Load<TextAsset>(PageFolder + type, allowNull: true);
        text.Text = Ink + (page?.Text ?? UIUtils.GetUIString("PAGE_NEEDS_NETWORK"));
        if (list.Exists())
            list.ResetPosition();
        if (page != null)
            Resources2.Release(page);
    }

    public void Hide() => SceneObject.SetActive(false);

    public void RegisterClickEvent()
    {
        ClearClickEvent();
        var window = SceneObject.GetComponentInParent<VKUIWindowComponent>(includeInactive: true)?.SceneObject ?? SceneObject;
        backButton = window.GetComponentInNamedChild<VKUIButtonComponent>("BackButton", includeInactive: true);
        if (backButton != null)
            backButton.ClickEvent += _ => closeViewAction.Call();
    }

    public void ClearClickEvent()
    {
        if (backButton.Exists())
            backButton.ClearEvents();
    }

    protected override void OnDestroy() => ClearClickEvent();
}
