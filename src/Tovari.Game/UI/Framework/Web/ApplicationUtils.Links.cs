using Tovari.Engine;

namespace Tovari;

/// <summary>What leads out of the game.</summary>
public static partial class ApplicationUtils
{
    public static void ConfirmOpenURL(SceneObject? obj, string url) => SystemBrowser.Open(url, () => ShowCopied("BROWSER_MISSING", url, url));

    /// <summary>Without a program for it the player can still take the text elsewhere.</summary>
    private static void ShowCopied(string key, string address, string text)
    {
        Input.Clipboard = text;
        MessageBoxUIAction.CreatePopup("お知らせ", UIStrings.Get(key, address), textPivot: Pivot.Center);
    }
}
