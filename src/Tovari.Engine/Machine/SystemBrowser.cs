namespace Tovari.Engine;

/// <summary>Hands addresses to the programs that the user chose for them.</summary>
public static class SystemBrowser
{
    /// <summary>Opens http, https and mailto addresses; anything else, or a machine without a browser, gives false.</summary>
    public static bool Open(string address) => throw new NotImplementedException();
}
