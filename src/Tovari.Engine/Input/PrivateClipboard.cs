namespace Tovari.Engine;

/// <summary>Stands in for the system's clipboard where there is no window.</summary>
internal sealed class PrivateClipboard : IClipboard
{
    public string Text { get; set; } = "";
}
