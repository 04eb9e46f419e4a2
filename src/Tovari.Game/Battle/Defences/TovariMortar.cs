namespace Tovari;

/// <summary>Throws burning stones.</summary>
public partial class TovariMortar : RotatingDefenceBuilding
{
    public override MapType MapType => MapType.TovariMortar;
}
