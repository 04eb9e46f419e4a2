namespace Tovari.Engine;

/// <summary>
/// How a value changes from its start to its end. The effect is at the start for "In", at the end for "Out", and at both for "InOut": Sine, Quad,
/// Cubic and Quart are slow there, Back goes beyond the start or end value, and Bounce bounces off this value.
/// </summary>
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
