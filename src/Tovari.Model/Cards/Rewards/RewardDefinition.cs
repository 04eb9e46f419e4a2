/*
 * Turns the reward data of a quest into an object that can build the matching ItemSet. Create
 * chooses the subclass from the union type of the master and throws InvalidDataException for an
 * unknown one. CreateItemSet then makes a new set but gives the player nothing; that happens when
 * ItemSet.Give is called on the result. ResourceRewardDefinition draws its amount during that
 * call, so two calls can differ. StampRewardDefinition can also bypass the set and add its stamps
 * directly through TryAddToPlayer.
 */
using Velmora;

namespace Tovari;

/// <summary>The definition of a reward, such as that of a quest. Some rewards are drawn at random when the player collects them.</summary>
public abstract class RewardDefinition
{
    public int Id { get; set; }

    public abstract RewardType RewardType { get; }

    /// <summary>Creates the reward of a quest.</summary>
    public static RewardDefinition Create(QuestMaster master) => master.RewardType switch
    {
        RewardDefinitionUnion.CardRewardDefinitionData => new CardRewardDefinition(master.GetReward(new CardRewardDefinitionData())!),
        RewardDefinitionUnion.ResourceRewardDefinitionData => new ResourceRewardDefinition(master.GetReward(new ResourceRewardDefinitionData())!),
        RewardDefinitionUnion.DailyQuestRewardDefinitionData =>
            new DailyQuestResourceRewardDefinition(master.GetReward(new DailyQuestRewardDefinitionData())!),
        RewardDefinitionUnion.ItemRewardDefinitionData => new ItemRewardDefinition(master.GetReward(new ItemRewardDefinitionData())!),
        RewardDefinitionUnion.CardRewardDefinitionData2 => new CardRewardDefinition2(master.GetReward(new CardRewardDefinitionData2())!),
        RewardDefinitionUnion.StampRewardDefinitionData =>
            new StampRewardDefinition(FlatArray.ToNumbers<int>(master.GetReward(new StampRewardDefinitionData())!.GetStampIdsBytes())),
        _ => throw new InvalidDataException("Unknown reward type " + master.RewardType),
    };

    /// <param name="random">Generator for rewards that are drawn at random.</param>
    public abstract ItemSet CreateItemSet(StandaloneRandom random);

    /// <summary>
    /// Gems need their own branch because CreateByNotGemsResource throws for them. They are created
    /// as free gems, with a base cost and base amount of 0.
    /// </summary>
    protected static ItemSet CreateItemSet(ResourceType type, int amount) =>
        type == ResourceType.Gems ? ItemSet.CreateByFreeGems(amount) : ItemSet.CreateByNotGemsResource(type, amount);
}

/// <summary>One or more cards of the same type.</summary>
public class CardRewardDefinition2(CardRewardDefinitionData2 data) : RewardDefinition
{
    public int TypeId { get; } = data.CardTypeId;

    public int Amount { get; } = data.Amount;

    public CardType CardType => Master<CardType>.Get(TypeId);

    public override RewardType RewardType => RewardType.CARD;

    /// <summary>
    /// The cards start with 0 exp and 0 limit breaks. Throws ArgumentException if TypeId isn't in
    /// the card master.
    /// </summary>
    public override ItemSet CreateItemSet(StandaloneRandom random) => ItemSet.CreateByCardType(TypeId, 0, 0, Amount);
}

/// <summary>A random amount of a resource, between two limits that are both included.</summary>
public class ResourceRewardDefinition(ResourceRewardDefinitionData data) : RewardDefinition
{
    public ResourceType ResourceType { get; } = data.ResourceType;

    public int Min { get; } = data.Min;

    public int Max { get; } = data.Max;

    public override RewardType RewardType => RewardType.RESOURCE;

    /// <summary>
    /// The + 1 makes Max itself reachable: with Min 5 and Max 8 the call is Range(5, 9), which
    /// yields 5 to 8. If Min equals or exceeds Max, the result is Min and the generator isn't
    /// advanced.
    /// </summary>
    public override ItemSet CreateItemSet(StandaloneRandom random) => CreateItemSet(ResourceType, Min < Max ? random.Range(Min, Max + 1) : Min);
}

public class ItemRewardDefinition(ItemRewardDefinitionData data) : RewardDefinition
{
    public ItemBox.CategoryType CategoryType { get; } = (ItemBox.CategoryType)data.CategoryType;

    public int ItemId { get; } = data.ItemId;

    public int Amount { get; } = data.Amount;

    public override RewardType RewardType => GetRewardType(CategoryType);

    /// <summary>
    /// A category without a case here throws, and since the RewardType property calls this, the
    /// error appears when that property is read, not when the definition is constructed.
    /// </summary>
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

    /// <summary>
    /// Stamps take a different path from other items: ItemId becomes the single stamp id, and
    /// Amount isn't used. Other categories go through ItemBox.ExistsItem, which makes an unknown id
    /// throw.
    /// </summary>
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

    /// <summary>
    /// StampIds must hold at least one id, as index 0 is read without a check. If that id has no
    /// master record this is null, and DisplayName and TexturePath become empty strings.
    /// </summary>
    private Stamp? FirstStamp => Master<Stamp>.GetOrDefault(StampIds[0]);

    public bool TryAddToPlayer(Player player, ResourceChangeReason reason, string comm = "")
    {
        Array.ForEach(StampIds, id => player.StampDatabase.Add(id, true));
        return true;
    }

    /// <summary>
    /// All ids go into one content with amount 1, so the stamps are given together and not one by
    /// one.
    /// </summary>
    public override ItemSet CreateItemSet(StandaloneRandom random) => ItemSet.CreateByStamp(StampIds);
}
