namespace Tovari;

/// <summary>What the server knows when a battle for a stage begins: what can be won there, and who helps the player.</summary>
[WireType]
public class CampaignResourcesAndReinfoerceUnits(
    Dictionary<ResourceType, int> resources, List<Pair<Card, int>>? reinforceContents, DateTime updateTime)
{
    public Dictionary<ResourceType, int> Resources { get; } = resources;

    public Card[]? ReinforceUnits { get; } = reinforceContents?.Select(static content => content.t1).ToArray();

    /// <summary>One for each of the units.</summary>
    public int[]? ReinforceUnitCounts { get; } = reinforceContents?.Select(static content => content.t2).ToArray();

    /// <summary>The server's, in UTC.</summary>
    public DateTime UpdateTime { get; } = updateTime;
}
