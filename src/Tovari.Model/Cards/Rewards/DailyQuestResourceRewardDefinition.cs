namespace Tovari;

/// <summary>A resource reward that depends on the castle level. The caller sets <see cref="CurrentCastleLevel"/> first.</summary>
public class DailyQuestResourceRewardDefinition(DailyQuestRewardDefinitionData data) : RewardDefinition
{
    private const int ROUNDING_STEP = 50;

    private static readonly int[] wheatRewards =
        [10, 15, 20, 20, 25, 25, 30, 30, 35, 35, 25, 30, 35, 40, 45, 50, 55, 60, 70, 75, 45, 60, 70, 80, 90, 100, 110, 125, 135, 150];

    private static readonly int[] milkRewards =
        [15, 15, 15, 15, 20, 20, 20, 20, 20, 20, 55, 55, 60, 65, 65, 70, 75, 75, 80, 85, 80, 85, 90, 95, 100, 105, 110, 115, 120, 125];

    /// <summary>A factor for gold. For other resources, the index of the table entry for <see cref="CurrentCastleLevel"/> 1.</summary>
    private readonly int multiplier = data.Multiplier;

    public ResourceType ResourceType { get; } = data.ResourceType;

    /// <summary>Counted from 0.</summary>
    public int CurrentCastleLevel { get; set; }

    public int Value => ResourceType switch
    {
        ResourceType.Milk => GetFromTable(milkRewards),
        ResourceType.Wheat => GetFromTable(wheatRewards),
        ResourceType.Gold => CalculateGold(),
        _ => 0,
    };

    public override RewardType RewardType => RewardType.RESOURCE;

    public override ItemSet CreateItemSet(StandaloneRandom random) => CreateItemSet(ResourceType, Value);

    private int GetFromTable(int[] rewards) => rewards[Math.Clamp(multiplier + CurrentCastleLevel - 1, 0, rewards.Length - 1)];

    private int CalculateGold()
    {
        var level = CurrentCastleLevel;
        // The coefficients are fixed-point numbers with 8 fraction bits.
        var gold = (13430 * level * level + 20858 * level + 133940) * multiplier / 3;
        return ((gold + 128 >> 8) + ROUNDING_STEP / 2) / ROUNDING_STEP * ROUNDING_STEP;
    }
}
