using System.Collections;

namespace Tovari;

/// <summary>Pages of the content server, written as the game's own: a text with its marks.</summary>
internal static class WebPage
{
    /// <summary>Nobody reads more, and laying it out would hold the game up.</summary>
    private const int MaxLength = 20_000;

    /// <summary>A routine that fetches a page.</summary>
    /// <param name="arrived">Gets null for what isn't there or can't be shown.</param>
    public static IEnumerator Fetch(string address, Action<string?> arrived)
    {
        using var request = new WWWWrapper(new WebRequest(address), WWWWrapper.TextArrived);
        request.Send();
        yield return request;
        var text = request.ErrorType.IsNotNone() || !request.IsSuccess ? "" : request.text?.Trim() ?? "";
        // Pages for browsers begin with a mark of theirs.
        var isShown = text.Length > 0 && text[0] != '<';
        if (!isShown)
            LogService.LogInfo($"{address} can't be shown: {request.error ?? request.responseCode.ToString()}");
        arrived(isShown ? text[..Math.Min(text.Length, MaxLength)] : null);
    }
}
