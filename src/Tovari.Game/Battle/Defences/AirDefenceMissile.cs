namespace Tovari;

/// <summary>Shoots at single units in the air.</summary>
public partial class AirDefenceMissile : DefenceBuilding
{
    public override MapType MapType => MapType.AirDefenceMissile;
}
