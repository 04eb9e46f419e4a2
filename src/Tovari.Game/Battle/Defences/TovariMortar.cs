/*
 * Sets the mortar's shell height and turning speeds as fixed-point values.
 */
namespace Tovari;

/// <summary>Throws burning stones.</summary>
public partial class TovariMortar : RotatingDefenceBuilding
{
    public static readonly FixedPoint SHELL_MAX_HEIGHT = FixedPoint.Create(150);

    /// <summary>Radians a frame.</summary>
    public static readonly FixedPoint ROTATION_SPEED = FixedPoint.PI / 100;

    /// <summary>
    /// Twice ROTATION_SPEED: half a turn takes 50 frames instead of 100.
    /// </summary>
    public static readonly FixedPoint ROTATION_SPEED_QUICKLY = FixedPoint.PI / 50;

    public override MapType MapType => MapType.TovariMortar;
}
