namespace Tovari.Server;

public class GachaDesk : Desk, GachaService
{
    /// <summary>Nothing can be drawn here.</summary>
    public GachaLineup GetLineup() => new();
}

public class PrizeShopDesk : Desk, PrizeShopService;
