namespace Tovari.Engine;

/// <summary>How a partly filled sprite grows: from a side, or round its middle like a clock from the top.</summary>
public enum SpriteFill
{
    FromLeft,
    FromRight,
    FromBottom,
    FromTop,
    Clockwise,
    Counterclockwise,
}
