namespace Tovari.Engine;

/// <summary>How a value changes from its start to its end.</summary>
public enum Ease
{
    Linear,
    SineIn,
    SineOut,
    SineInOut,
    QuadIn,
    QuadOut,
    QuadInOut,
    CubicIn,
    CubicOut,
    CubicInOut,
    QuartIn,
    QuartOut,
    QuartInOut,
    BackIn,
    BackOut,
    BounceIn,
    BounceOut,
}
