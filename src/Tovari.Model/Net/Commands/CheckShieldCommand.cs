namespace Tovari;

/// <summary>Queries whether the player's base is protected from attacks.</summary>
[WireType]
public class CheckShieldCommand : ServiceFunctionCommand<ShieldStatus, BattleService>
{
    public override ShieldStatus Execute(BattleService service) => service.IsShielded();
}

[WireType]
public class ShieldStatus
{
    public bool IsShielded { get; set; }

    public DateTime ShieldEndDate { get; set; }
}
