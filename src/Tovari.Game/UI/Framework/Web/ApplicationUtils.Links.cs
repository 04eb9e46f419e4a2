using Tovari.Engine;

namespace Tovari;

/// <summary>Opens links in programs outside the game.</summary>
public static partial class ApplicationUtils
{
    /// <summary>Opens the address in the browser, without asking for confirmation.</summary>
    public static void ConfirmOpenURL(SceneObject? obj, string url) => SystemBrowser.Open(url, () => CopyAndShowMessage("BROWSER_MISSING", url, url));

    /// <summary>Called when no program can open a link. Copies the text to the clipboard and shows a message.</summary>
    private static void CopyAndShowMessage(string key, string address, string text)
    {
        Input.ClipboardText = text;
        MessageBoxUIAction.CreatePopup("お知らせ", UIStrings.Get(key, address), textPivot: Pivot.Center);
    }
}
