namespace Tovari;

/// <summary>Shoots at single units on the ground.</summary>
public partial class Cannon : RotatingDefenceBuilding
{
    public override MapType MapType => MapType.Cannon;
}
