namespace Tovari;

[WireType]
public class GetGachaLineupCommand : ServiceFunctionCommand<GachaLineup, GachaService>
{
    public override GachaLineup Execute(GachaService service) => service.GetLineup();
}
