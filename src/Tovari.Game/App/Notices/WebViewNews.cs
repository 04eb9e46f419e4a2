using System.Collections;

namespace Tovari;

/// <summary>The latest known version of the news page, and whether the player has read it.</summary>
public class WebViewNews
{
    public int version;
    public bool isRead = true;

    /// <summary>Whether the player hasn't read the latest known version of the news yet.</summary>
    public static bool IsUnread => FileUtils.LoadWithMD5<WebViewNews>(GameEnvironment.NewsTitleListName, out var state) && !state!.isRead;

    /// <summary>Returns a coroutine that queries the server. Its last value is true if there is unread news.</summary>
    public static IEnumerator CheckUnread() => CheckUnread(GameEnvironment.GetServerInfo().GetURL(URLType.NewsVersion));

    /// <summary>Marks the news as read. Returns whether it was unread.</summary>
    public static bool MarkRead()
    {
        if (!FileUtils.LoadWithMD5<WebViewNews>(GameEnvironment.NewsTitleListName, out var state) || state!.isRead)
            return false;
        state.isRead = true;
        FileUtils.SaveWithMD5(GameEnvironment.NewsTitleListName, state);
        return true;
    }

    internal static IEnumerator CheckUnread(string url)
    {
        using var request = new WWWWrapper(new WebRequest(url), WWWWrapper.TextTimeoutProgress);
        request.Send();
        yield return request;

        if (!FileUtils.LoadWithMD5<WebViewNews>(GameEnvironment.NewsTitleListName, out var state))
            state = new WebViewNews();
        // Without a valid response, the previous state is kept.
        if (ReadResponse(request) is { } newestVersion)
        {
            if (state!.version < newestVersion.version)
                (state.version, state.isRead) = (newestVersion.version, false);
            FileUtils.SaveWithMD5(GameEnvironment.NewsTitleListName, state);
        }
        yield return !state!.isRead;
    }

    private static WebViewNews? ReadResponse(WWWWrapper request)
    {
        if (request.ErrorType.IsNotNone() || !request.IsSuccess)
        {
            LogService.LogError($"{request.url}: the news version can't be loaded: {request.error}, HTTP status {request.responseCode}, progress {request.progress}");
            return null;
        }
        if (string.IsNullOrEmpty(request.text))
        {
            LogService.LogWarning(request.downloadHandler == null ? "The response with the version of the news has no body" : "The version of the news is empty");
            return null;
        }
        try
        {
            return PlainJson.Read<WebViewNews>(request.text);
        }
        catch (Exception error)
        {
            LogService.LogWarning("The version of the news can't be read: " + error.Message);
            return null;
        }
    }
}
