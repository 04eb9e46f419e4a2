namespace Tovari.Engine;

/// <summary>The side from which a partly filled sprite grows.</summary>
public enum SpriteFill
{
    FromLeft,
    FromRight,
    FromBottom,
    FromTop,
}
