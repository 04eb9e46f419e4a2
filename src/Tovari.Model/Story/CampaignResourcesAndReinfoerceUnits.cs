namespace Tovari;

/// <summary>The server's data for the battle of a stage: the resources that can be won, and the player's reinforcements.</summary>
[WireType]
public class CampaignResourcesAndReinfoerceUnits(
    Dictionary<ResourceType, int> resources, List<Pair<Card, int>>? reinforceContents, DateTime updateTime)
{
    public Dictionary<ResourceType, int> Resources { get; } = resources;

    public Card[]? ReinforceUnits { get; } = reinforceContents?.Select(static content => content.t1).ToArray();

    /// <summary>The number of units for each entry of <see cref="ReinforceUnits"/>.</summary>
    public int[]? ReinforceUnitCounts { get; } = reinforceContents?.Select(static content => content.t2).ToArray();

    /// <summary>The server's time when it created this data, in UTC.</summary>
    public DateTime UpdateTime { get; } = updateTime;
}
