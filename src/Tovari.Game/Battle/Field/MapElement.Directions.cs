namespace Tovari;

/// <summary>Turrets have sixteen pictures, one for each eighth of π; number 8 looks along the x axis.</summary>
public abstract partial class MapElement
{
    private const int DIRECTIONS = 16;

    /// <param name="rad">From a little below −π up to nearly 3π.</param>
    public static int GetDirectionNumber(FixedPoint rad)
    {
        var eighths = (FixedPoint.THREE_HALVES_PI.GetRaw() - rad.GetRaw()) * DIRECTIONS * 256 / FixedPoint.PI.GetRaw();
        var number = DIRECTIONS / 4 - (((eighths + 256) >> 1) >> 8);
        return number >= 0 ? number : number + DIRECTIONS;
    }

    public static FixedPoint GetAngleFromNumber(int n) =>
        (FixedPoint.TWO_PI * (n + DIRECTIONS / 4) >> 4) - FixedPoint.THREE_HALVES_PI;
}
