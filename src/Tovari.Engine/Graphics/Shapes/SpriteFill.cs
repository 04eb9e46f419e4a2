namespace Tovari.Engine;

/// <summary>The direction in which a partly filled sprite grows: from one side, or around its centre, starting at the top.</summary>
public enum SpriteFill
{
    FromLeft,
    FromRight,
    FromBottom,
    FromTop,
    Clockwise,
    Counterclockwise,
}
