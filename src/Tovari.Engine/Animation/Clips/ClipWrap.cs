namespace Tovari.Engine;

public enum ClipWrap
{
    /// <summary>As the clip says.</summary>
    Default,
    Once,
    Loop,
}
