using System.Web;

namespace Tovari;

/// <summary>A message from a page to the game. The player sends it by clicking a link such as "game://transition?type=4".</summary>
public class WebViewMessage
{
    public WebViewMessage(Uri address)
    {
        (RawMessage, Scheme, Path) = (address.OriginalString, address.Scheme, (address.Host + address.AbsolutePath).Trim('/'));
        var values = HttpUtility.ParseQueryString(address.Query);
        Args = values.AllKeys.OfType<string>().ToDictionary(static name => name, name => values[name]!);
    }

    public string RawMessage { get; }

    public string Scheme { get; }

    public string Path { get; }

    public IReadOnlyDictionary<string, string> Args { get; }
}

/// <summary>Handles the messages that the page on the same object sends.</summary>
public interface IVKUIWebViewEventHandler
{
    void OnReceivedMessage(VKUIWebViewComponent webView, WebViewMessage message);
}
