namespace Tovari;

/// <summary>Strips the attackers around it of what strengthens them.</summary>
public partial class Fountain : DefenceBuilding
{
    public override MapType MapType => MapType.Fountain;

    public override MapElementSpecialization SpecializationType => MapElementSpecialization.FountainMaster;
}
