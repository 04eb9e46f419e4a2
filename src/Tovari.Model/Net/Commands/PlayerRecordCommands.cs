namespace Tovari;

/// <summary>Gets the record of the logged-in player.</summary>
[WireType]
public class GetPlayerCommand : ServiceFunctionCommand<Player, PlayerService>
{
    public override Player Execute(PlayerService service) => service.PlayerInternal;
}

[WireType]
public class GetLatestUserResourcesCommand : ServiceFunctionCommand<LatestUserResources, PlayerService>
{
    public override LatestUserResources Execute(PlayerService service) => service.GetLatestUserResources();
}

/// <summary>Gets the ids of all card types that the player has ever received, also by evolution.</summary>
[WireType]
public class GetGotHasCardListCommand : ServiceFunctionCommand<List<int>, PlayerService>
{
    public override List<int> Execute(PlayerService service) => service.GetGotHasCardList();
}

/// <summary>Gets the ids of the side stages that the player has started, or that were announced to him.</summary>
[WireType]
public class GetOpenedSideStageCommand : ServiceFunctionCommand<List<int>, PlayerService>
{
    public override List<int> Execute(PlayerService service) => service.GetOpenedStageId();
}

/// <summary>Gets the current campaign that multiplies the experience or the drop rate in one kind of battle; null if there is none.</summary>
[WireType]
public class GetBonusCampaignInfoCommand : ServiceFunctionCommand<BonusCampaignInfo, PlayerService>
{
    private readonly BonusCampaignType target;

    public GetBonusCampaignInfoCommand(BonusCampaignType target) => this.target = target;

    public override BonusCampaignInfo Execute(PlayerService service) => service.GetBonusCampaignInfo(target);
}
