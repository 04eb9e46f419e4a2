namespace Tovari;

[WireType]
public class GetGachaLineupCommand : ServiceFunctionCommand<GachaLineup, GachaService>
{
    public override GachaLineup Execute(GachaService service) => service.GetLineup();
}

/// <summary>Draws cards. The server selects them, and the client then adds them to its own record.</summary>
[WireType]
public class PlayGachaCommand(int baseId, int priceId) : ServiceFunctionCommand<PlayGachaResult, GachaService>
{
    private readonly int baseId = baseId;
    private readonly int priceId = priceId;

    public override PlayGachaResult Execute(GachaService service) => service.Play(baseId, priceId);
}
