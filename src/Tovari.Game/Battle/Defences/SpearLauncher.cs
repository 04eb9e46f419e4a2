namespace Tovari;

/// <summary>Throws spears in a straight line.</summary>
public partial class SpearLauncher : Railgun
{
    public override MapType MapType => MapType.SpearLauncher;

    public override MapElementSpecialization SpecializationType => MapElementSpecialization.SpearLauncherMaster;
}
