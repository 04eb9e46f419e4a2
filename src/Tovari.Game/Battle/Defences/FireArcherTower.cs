namespace Tovari;

/// <summary>Shoots arrows that set engines of war on fire.</summary>
public partial class FireArcherTower : Cannon
{
    public override MapType MapType => MapType.FireArcherTower;
}
