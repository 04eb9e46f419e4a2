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

/// <summary>Gets the type ids of all cards that the player has ever had.</summary>
[WireType]
public class GetGotHasCardListCommand : ServiceFunctionCommand<List<int>, PlayerService>
{
    public override List<int> Execute(PlayerService service) => service.GetGotHasCardList();
}

/// <summary>Gets the ids of the side stages that the player has opened, or that were announced to him.</summary>
[WireType]
public class GetOpenedSideStageCommand : ServiceFunctionCommand<List<int>, PlayerService>
{
    public override List<int> Execute(PlayerService service) => service.GetOpenedStageId();
}

/// <summary>Gets the campaign that currently multiplies the rewards of one kind of battle, if there is one.</summary>
[WireType]
public class GetBonusCampaignInfoCommand : ServiceFunctionCommand<BonusCampaignInfo, PlayerService>
{
    private readonly BonusCampaignType target;

    public GetBonusCampaignInfoCommand(BonusCampaignType target) => this.target = target;

    public override BonusCampaignInfo Execute(PlayerService service) => service.GetBonusCampaignInfo(target);
}
