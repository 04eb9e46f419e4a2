namespace Tovari.Engine;

/// <summary>Replaces the system's clipboard when there is no window.</summary>
internal sealed class PrivateClipboard : IClipboard
{
    public string Text { get; set; } = "";
}
