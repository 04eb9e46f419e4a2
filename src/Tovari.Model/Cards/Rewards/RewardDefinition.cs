using Velmora;

namespace Tovari;

/// <summary>What the masters say about a reward. Some are only drawn when they are claimed.</summary>
public abstract class RewardDefinition
{
    public int Id { get; set; }

    public abstract RewardType RewardType { get; }

    /// <summary>Makes the reward of a quest's record.</summary>
    public static RewardDefinition Create(QuestMaster master) => master.RewardType switch
    {
        RewardDefinitionUnion.CardRewardDefinitionData => new CardRewardDefinition(master.GetReward(new CardRewardDefinitionData())!),
        RewardDefinitionUnion.ResourceRewardDefinitionData => new ResourceRewardDefinition(master.GetReward(new ResourceRewardDefinitionData())!),
        RewardDefinitionUnion.DailyQuestRewardDefinitionData =>
            new DailyQuestResourceRewardDefinition(master.GetReward(new DailyQuestRewardDefinitionData())!),
        RewardDefinitionUnion.ItemRewardDefinitionData => new ItemRewardDefinition(master.GetReward(new ItemRewardDefinitionData())!),
        RewardDefinitionUnion.CardRewardDefinitionData2 => new CardRewardDefinition2(master.GetReward(new CardRewardDefinitionData2())!),
        RewardDefinitionUnion.StampRewardDefinitionData =>
            new StampRewardDefinition(FlatArray.ReadNumbers<int>(master.GetReward(new StampRewardDefinitionData())!.GetStampIdsBytes())),
        _ => throw new InvalidDataException("Unknown reward type " + master.RewardType),
    };

    /// <param name="random">Draws what isn't fixed.</param>
    public abstract ItemSet CreateItemSet(StandaloneRandom random);

    protected static ItemSet CreateItemSet(ResourceType type, int amount) =>
        type == ResourceType.Gems ? ItemSet.CreateByFreeGems(amount) : ItemSet.CreateByNotGemsResource(type, amount);
}

/// <summary>One card, drawn by weight.</summary>
public class CardRewardDefinition : RewardDefinition
{
    private readonly List<(CardType Type, int Ratio)> cards = [];

    public CardRewardDefinition(CardRewardDefinitionData data)
    {
        for (var i = 0; i < data.CardTypeIdsLength; i++)
        {
            var id = data.GetCardTypeIds(i);
            if (Master<CardType>.GetOrDefault(id) is { } type)
                cards.Add((type, data.GetRatios(i)));
            else
                LogService.LogWarning("CardRewardDefinition: Couldn't find CardType id " + id);
        }
    }

    public IEnumerable<CardType> CardTypes => cards.Select(static card => card.Type);

    public override RewardType RewardType => RewardType.CARD;

    /// <summary>Without any card to draw the set is empty.</summary>
    public override ItemSet CreateItemSet(StandaloneRandom random)
    {
        var drawn = random.Range(0, cards.Sum(static card => card.Ratio));
        foreach (var (type, ratio) in cards)
        {
            if (drawn < ratio)
                return ItemSet.CreateByCardType(type.Id, 0, 0, 1);
            drawn -= ratio;
        }
        return ItemSet.CreateEmpty();
    }
}

/// <summary>Some cards of one type.</summary>
public class CardRewardDefinition2(CardRewardDefinitionData2 data) : RewardDefinition
{
    public int TypeId { get; } = data.CardTypeId;

    public int Amount { get; } = data.Amount;

    public CardType CardType => Master<CardType>.Get(TypeId);

    public override RewardType RewardType => RewardType.CARD;

    public override ItemSet CreateItemSet(StandaloneRandom random) => ItemSet.CreateByCardType(TypeId, 0, 0, Amount);
}

/// <summary>An amount between two limits, both included.</summary>
public class ResourceRewardDefinition(ResourceRewardDefinitionData data) : RewardDefinition
{
    public ResourceType ResourceType { get; } = data.ResourceType;

    public int Min { get; } = data.Min;

    public int Max { get; } = data.Max;

    public override RewardType RewardType => RewardType.RESOURCE;

    public override ItemSet CreateItemSet(StandaloneRandom random) => CreateItemSet(ResourceType, Min < Max ? random.Range(Min, Max + 1) : Min);
}

/// <summary>An amount that grows with the player's castle, whose level is set before the reward is made.</summary>
public class DailyQuestResourceRewardDefinition(DailyQuestRewardDefinitionData data) : RewardDefinition
{
    private const int ROUNDING = 50;

    private static readonly int[] wheatRewards =
        [10, 15, 20, 20, 25, 25, 30, 30, 35, 35, 25, 30, 35, 40, 45, 50, 55, 60, 70, 75, 45, 60, 70, 80, 90, 100, 110, 125, 135, 150];

    private static readonly int[] milkRewards =
        [15, 15, 15, 15, 20, 20, 20, 20, 20, 20, 55, 55, 60, 65, 65, 70, 75, 75, 80, 85, 80, 85, 90, 95, 100, 105, 110, 115, 120, 125];

    /// <summary>A factor for gold; for the others the place in the table where the first castle level begins.</summary>
    private readonly int multiplier = data.Multiplier;

    public ResourceType ResourceType { get; } = data.ResourceType;

    public int CurrentCastleLevel { get; set; }

    public int Value => ResourceType switch
    {
        ResourceType.Milk => Look(milkRewards),
        ResourceType.Wheat => Look(wheatRewards),
        ResourceType.Gold => CalculateGold(),
        _ => 0,
    };

    public override RewardType RewardType => RewardType.RESOURCE;

    public override ItemSet CreateItemSet(StandaloneRandom random) => CreateItemSet(ResourceType, Value);

    private int Look(int[] rewards) => rewards[Math.Clamp(multiplier + CurrentCastleLevel - 1, 0, rewards.Length - 1)];

    private int CalculateGold()
    {
        // With 8 fraction bits.
        var level = CurrentCastleLevel;
        var gold = (13430 * level * level + 20858 * level + 133940) * multiplier / 3;
        return ((gold + 128 >> 8) + ROUNDING / 2) / ROUNDING * ROUNDING;
    }
}

public class ItemRewardDefinition(ItemRewardDefinitionData data) : RewardDefinition
{
    public ItemBox.CategoryType CategoryType { get; } = (ItemBox.CategoryType)data.CategoryType;

    public int ItemId { get; } = data.ItemId;

    public int Amount { get; } = data.Amount;

    public override RewardType RewardType => GetRewardType(CategoryType);

    public static RewardType GetRewardType(ItemBox.CategoryType type) => type switch
    {
        ItemBox.CategoryType.EvolutionMaterial => RewardType.EVOLUTION_MATERIAL,
        ItemBox.CategoryType.LimitBreakingMaterial => RewardType.LIMIT_BREACKING_MATERIAL,
        ItemBox.CategoryType.ConstructionTimeTicket => RewardType.CONSTRUCTION_TIME_TICKET,
        ItemBox.CategoryType.BoostBattleTicket => RewardType.BOOST_BATTLE_TICKET,
        ItemBox.CategoryType.CardAbilityMaterial => RewardType.CARD_ABILITY_MATERIAL,
        ItemBox.CategoryType.Stamp => RewardType.STAMP,
        _ => throw new ArgumentException("Unexpected type : " + type),
    };

    public override ItemSet CreateItemSet(StandaloneRandom random) => CategoryType == ItemBox.CategoryType.Stamp
        ? ItemSet.CreateByStamp([ItemId])
        : ItemSet.CreateByItemBoxItem(CategoryType, ItemId, Amount);
}

/// <summary>A set of stamps, named after the first one.</summary>
public class StampRewardDefinition(int[] stampIds) : RewardDefinition, IBattleRewardElement
{
    public int[] StampIds { get; } = stampIds;

    public string DisplayName => FirstStamp?.Name ?? "";

    public string TexturePath => FirstStamp == null ? "" : PictureNames.ThumbnailName(FirstStamp);

    public int Number => StampIds.Length;

    public override RewardType RewardType => RewardType.STAMP;

    private Stamp? FirstStamp => Master<Stamp>.GetOrDefault(StampIds[0]);

    public bool TryAddToPlayer(Player player, ResourceChangeReason reason, string comm)
    {
        Array.ForEach(StampIds, id => player.StampDatabase.Add(id, true));
        return true;
    }

    public override ItemSet CreateItemSet(StandaloneRandom random) => ItemSet.CreateByStamp(StampIds);
}
