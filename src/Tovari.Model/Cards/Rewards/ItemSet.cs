using Velmora;

namespace Tovari;

/// <summary>Contents of a reward or gift. Contents that the player has no room for stay in the set and can be given later.</summary>
[WireType]
public partial class ItemSet
{
    private List<Content>? contents;

    public List<Content> Contents => contents ??= [];

    public List<Content> Cards => Contents.FindAll(static c => c.Data is CardData);

    public List<Content> Resources => Contents.FindAll(static c => c.Data is ResourceData);

    public List<Content> Items => Contents.FindAll(static c => c.Data is ItemData);

    public List<Content> Storables => Contents.FindAll(static c => c.Data is StorableData);

    public List<Content> Stamps => Contents.FindAll(static c => c.Data is StampData);

    /// <summary>Whether this version of the game supports all contents.</summary>
    public bool IsSupported => Contents.TrueForAll(static content => content.Data.IsSupported);

    public static ItemSet CreateEmpty() => new();

    public static ItemSet CreateByCardType(int cardTypeId, int exp, int limitBreakCount, int amount)
    {
        var set = new ItemSet();
        set.AddCard(cardTypeId, exp, limitBreakCount, null, amount);
        return set;
    }

    public static ItemSet CreateByNotGemsResource(ResourceType resourceType, int amount)
    {
        if (resourceType == ResourceType.Gems)
            throw new ArgumentException("Please use other overload method");
        return CreateByResource(ResourcePlatformType.ANY, resourceType, amount, 0, 0);
    }

    public static ItemSet CreateByFreeGems(int amount) => CreateByResource(ResourcePlatformType.ANY, ResourceType.Gems, amount, 0, 0);

    public static ItemSet CreateByPurchaseGems(ResourcePlatformType platformType, int amount, int baseCost, int baseAmount) =>
        CreateByResource(platformType, ResourceType.Gems, amount, baseCost, baseAmount);

    public static ItemSet CreateByTournamentPrizeResource(int amount) => CreateByNotGemsResource(ResourceType.TournamentPrizeResource, amount);

    public static ItemSet CreateByGeneralResource(int amount) => CreateByNotGemsResource(ResourceType.GeneralResource, amount);

    public static ItemSet CreateByItemBoxItem(ItemBox.CategoryType category, int typeId, int amount)
    {
        var set = new ItemSet();
        set.AddItem(category, typeId, amount);
        return set;
    }

    public static ItemSet CreateByStoreble(DecorationType decorationType, int amount)
    {
        var set = new ItemSet();
        set.AddStorable(decorationType, amount);
        return set;
    }

    public static ItemSet CreateByStamp(int[] stampIds)
    {
        var set = new ItemSet();
        set.AddStamps(stampIds);
        return set;
    }

    /// <summary>
    /// Returns copies of the sets with the contents that are still to be given. If several sets have the same content, the first one gets the total
    /// amount. Leaves out empty sets.
    /// </summary>
    public static List<ItemSet> MergeList(List<ItemSet> a)
    {
        var merged = new List<ItemSet>();
        foreach (var set in a.Select(static set => set.Clone(true)))
        {
            set.Contents.RemoveAll(content =>
            {
                if (merged.SelectMany(static other => other.Contents).FirstOrDefault(other => other.Data.EqualsData(content.Data)) is not { } existing)
                    return false;
                existing.Amount.CurrentAmount += content.Amount.CurrentAmount;
                existing.Amount.InitializeAmount += content.Amount.InitializeAmount;
                return true;
            });
            if (set.Contents.Count > 0)
                merged.Add(set);
        }
        return merged;
    }

    public void AddCard(int cardTypeId, int exp, int limitBreakCount, List<int>? cardAbilityParamaterTypeIdList, int amount)
    {
        if (!Master<CardType>.Exists(cardTypeId))
            throw new ArgumentException("存在しないカードをItemBoxに追加しようとしました ID:" + cardTypeId);
        Add(new CardData(cardTypeId, exp, limitBreakCount, cardAbilityParamaterTypeIdList), amount);
    }

    public void AddCardByLevel(int cardTypeId, int level, int limitBreakCount, List<int>? cardAbilityParamaterTypeIdList, int amount)
    {
        var card = Card.CreateByLevelAndCardAbility(0, 0, Master<CardType>.Get(cardTypeId), level, limitBreakCount, cardAbilityParamaterTypeIdList);
        AddCard(cardTypeId, card.Exp, card.LimitBreakCount, cardAbilityParamaterTypeIdList, amount);
    }

    public void AddResource(ResourcePlatformType platformType, ResourceType resourceType, int amount, int baseCost, int baseAmount) =>
        Add(new ResourceData(platformType, resourceType, baseCost, baseAmount), amount);

    public void AddItem(ItemBox.CategoryType category, int typeId, int amount)
    {
        if (!ItemBox.ExistsItem(category, typeId))
            throw new ArgumentException($"存在しないアイテムをItemBoxに追加しようとしました {category.ToDisplayName()} ID:{typeId}");
        Add(new ItemData(category, typeId), amount);
    }

    public void AddStorable(DecorationType decorationType, int amount) => Add(new StorableData((int)decorationType), amount);

    public void AddStamps(int[] stampIds) => Add(new StampData(stampIds), 1);

    /// <summary>Adds the contents of another set, which are then shared by both sets.</summary>
    public void Add(ItemSet itemSet) => Contents.AddRange(itemSet.Contents);

    /// <summary>Gives the player everything that he has room for, and returns it.</summary>
    public ItemSet Give(Player player, ResourceChangeReason reason, string comment = "", long presentId = -1) =>
        Give(player, false, reason, comment, presentId);

    /// <param name="isGiveAll">Whether to give nothing if there isn't room for everything.</param>
    public ItemSet Give(Player player, bool isGiveAll, ResourceChangeReason reason, string comment = "", long presentId = -1)
    {
        var given = new ItemSet();
        if (isGiveAll && !CanAddAll(player))
            return given;
        foreach (var content in Contents)
        {
            if (content.Amount.CurrentAmount < 1 || content.Data.Give(player, content.Amount.CurrentAmount, reason, comment, presentId) is not (> 0 and var count))
                continue;
            content.Amount.CurrentAmount -= count;
            given.Add(content.Data, count);
        }
        return given;
    }

    /// <summary>Returns whether the player has room for all remaining contents. Contents that count towards the same limit are added up.</summary>
    public bool CanAddAll(Player player)
    {
        var groups = new List<Content>();
        foreach (var content in Contents)
        {
            if (groups.Find(group => group.Data.EqualsCounting(content.Data)) is { } group)
                group.Amount.CurrentAmount += content.Amount.CurrentAmount;
            else
                groups.Add(new Content(content.Data, new Amount(content.Amount.CurrentAmount)));
        }
        return groups.TrueForAll(group => group.Data.CanAddAll(player, group.Amount.CurrentAmount));
    }

    /// <summary>Marks all contents as given.</summary>
    public void SetEmpty() => Contents.ForEach(static c => c.Amount.CurrentAmount = 0);

    /// <summary>Returns whether nothing is left to give.</summary>
    public bool IsEmpty() => !Contents.Exists(static c => c.Amount.CurrentAmount >= 1);

    /// <summary>Returns whether the set has no contents, not even given ones.</summary>
    public bool IsVoid() => !Contents.Exists(static c => c.Amount.InitializeAmount >= 1);

    /// <summary>Returns whether the set has contents and nothing has been given yet.</summary>
    public bool IsFull() => Contents.Count > 0 && Contents.TrueForAll(static c => c.Amount.CurrentAmount == c.Amount.InitializeAmount);

    /// <param name="isReflesh">Whether to copy only what is still to be given, with the remaining amounts as the initial ones.</param>
    public ItemSet Clone(bool isReflesh)
    {
        var clone = new ItemSet();
        foreach (var content in Contents)
        {
            if (!isReflesh)
                clone.Contents.Add(new Content(content.Data, new Amount(content.Amount.InitializeAmount) { CurrentAmount = content.Amount.CurrentAmount }));
            else if (content.Amount.CurrentAmount > 0)
                clone.Add(content.Data, content.Amount.CurrentAmount);
        }
        return clone;
    }

    /// <summary>Returns whether both sets have the same contents with the same initial amounts, in any order.</summary>
    public bool EqualsContents(ItemSet? itemSet)
    {
        if (itemSet == null || itemSet.Contents.Count != Contents.Count)
            return false;
        var others = itemSet.Contents.ToList();
        return Contents.TrueForAll(content => others.FindIndex(other => other.Amount.InitializeAmount == content.Amount.InitializeAmount
            && other.Data.EqualsData(content.Data)) is >= 0 and var index && others.Remove(others[index]));
    }

    public bool AlreadyOwnStamps(StampDatabase database) =>
        Stamps is { Count: > 0 } stamps && stamps.TrueForAll(c => Array.TrueForAll(((StampData)c.Data).Ids, database.IsAvailable));

    /// <summary>Throws if two contents count towards the same limit, such as the size of the card box.</summary>
    public void CheckOverlap(string msg)
    {
        for (var i = 0; i < Contents.Count; i++)
        {
            if (Contents.Skip(i + 1).Any(other => Contents[i].Data.EqualsCounting(other.Data)))
                throw new InvalidDataException($"{msg} {Contents[i].Data}");
        }
    }

    public void PushToBattleReward(BattleReward reward, Player ownPlayer) =>
        Contents.ForEach(content => content.Data.PushToBattleReward(reward, ownPlayer, content.Amount.InitializeAmount));

    public override string ToString() => string.Concat(Contents.Select(
        static c => $"[{c.Data},残{c.Amount.CurrentAmount}/{c.Amount.InitializeAmount}]"));

    /// <param name="baseCost">Price of the pack from which the gems come; 0 for free gems and other resources.</param>
    /// <param name="baseAmount">Number of gems in the pack; 0 for free gems and other resources.</param>
    private static ItemSet CreateByResource(ResourcePlatformType platformType, ResourceType resourceType, int amount, int baseCost, int baseAmount)
    {
        var set = new ItemSet();
        set.AddResource(platformType, resourceType, amount, baseCost, baseAmount);
        return set;
    }

    private void Add(ContentData data, int amount) => Contents.Add(new Content(data, new Amount(amount)));

    [WireType]
    public class Content(ContentData data, Amount amount)
    {
        public ContentData Data { get; private set; } = data;

        public Amount Amount { get; private set; } = amount;

        /// <summary>Returns null if this version of the game doesn't support the content.</summary>
        public ICardBoxElement? CreateBoxElem() => Data.IsSupported ? Data.CreateBoxElem(Amount.CurrentAmount) : null;
    }

    [WireType]
    public class Amount(int amount)
    {
        public int InitializeAmount { get; set; } = amount;

        /// <summary>Amount that is still to be given.</summary>
        public int CurrentAmount { get; set; } = amount;
    }
}
