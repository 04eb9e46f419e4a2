using System.Collections;

namespace Tovari;

/// <summary>Loads pages from the content server that are written in the game's own format: text with markup.</summary>
internal static class WebPageLoader
{
    /// <summary>Length after which a page is cut off, in characters. The layout of longer texts would block the game.</summary>
    private const int MaxLength = 20_000;

    /// <summary>Downloads a page in a coroutine.</summary>
    /// <param name="onLoaded">Called with the text, or with null if the page is missing or can't be displayed.</param>
    public static IEnumerator Fetch(string address, Action<string?> onLoaded)
    {
        using var request = new WWWWrapper(new WebRequest(address), WWWWrapper.TextTimeoutProgress);
        request.Send();
        yield return request;
        var text = request.ErrorType.IsNotNone() || !request.IsSuccess ? "" : request.text?.Trim() ?? "";
        // Pages for browsers begin with a tag.
        var isDisplayable = text.Length > 0 && text[0] != '<';
        if (!isDisplayable)
            LogService.LogInfo($"{address} is missing or isn't a page for the game. Error or HTTP status: {request.error ?? request.responseCode.ToString()}");
        onLoaded(isDisplayable ? text[..Math.Min(text.Length, MaxLength)] : null);
    }
}
