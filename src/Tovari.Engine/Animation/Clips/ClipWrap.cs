namespace Tovari.Engine;

public enum ClipWrap
{
    /// <summary>As defined by <see cref="AnimationClip.Loop"/>.</summary>
    Default,
    Once,
    Loop,
}
