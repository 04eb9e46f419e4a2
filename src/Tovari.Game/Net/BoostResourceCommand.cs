namespace Tovari;

/// <summary>Boosts producers for the gems that the player agreed to.</summary>
public partial class BoostResourceCommand
{
    public enum BoostResultType
    {
        SUCCESS,
        TARGETS_IS_NOT_FOUND,
        NOT_ENOUGH_RESOURCE,
        CHANGED_REQUIRE_GEMS,
    }

    [WireType]
    public class BoostResult
    {
        public DateTime ServerTime { get; set; }

        public BoostResultType BoostResultType { get; set; }

        public int ConsumedGems { get; set; }
    }
}
