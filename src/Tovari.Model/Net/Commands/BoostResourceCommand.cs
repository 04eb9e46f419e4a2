namespace Tovari;

/// <summary>Boosts buildings that produce resources, for the price in gems that the player has confirmed.</summary>
[WireType]
public class BoostResourceCommand : ServiceFunctionCommand<BoostResourceCommand.BoostResult, PlayerService>
{
    private readonly int requireGemsFromClient;
    private readonly int[] positions;

    public BoostResourceCommand(int requireGemsFromClient, int[] positions) => (this.requireGemsFromClient, this.positions) = (requireGemsFromClient, positions);

    public enum BoostResultType
    {
        SUCCESS,
        TARGETS_IS_NOT_FOUND,
        NOT_ENOUGH_RESOURCE,
        CHANGED_REQUIRE_GEMS,
    }

    public override BoostResult Execute(PlayerService service) => service.BoostResource(requireGemsFromClient, positions);

    [WireType]
    public class BoostResult
    {
        public DateTime ServerTime { get; set; }

        public BoostResultType BoostResultType { get; set; }

        /// <summary>The price in gems. If it differs from the one that the player has confirmed, nothing was boosted.</summary>
        public int ConsumedGems { get; set; }
    }
}
