/*
 * Builds up a grant as pairs of data and amount. The static factories start an empty set and fill
 * it through AddCard or AddResource, which append to one shared list, so the order of calls is the
 * order of the entries. Gems have separate factories for free and purchased ones.
 */
namespace Tovari;

/// <summary>Several things given together, in the order in which they are shown.</summary>
[WireType]
public partial class ItemSet
{
    private List<Content>? contents;

    /// <summary>
    /// Created on first access, so callers get an empty list rather than null.
    /// </summary>
    public List<Content> Contents => contents ??= [];

    /// <summary>
    /// FindAll returns a new list on each call: adding to it leaves the set unchanged, but its
    /// Content objects are the set's own.
    /// </summary>
    public List<Content> Resources => Contents.FindAll(c => c.Data is ResourceData);

    public static ItemSet CreateByCardType(int cardTypeId, int exp, int limitBreakCount, int amount)
    {
        var set = new ItemSet();
        set.AddCard(cardTypeId, exp, limitBreakCount, null, amount);
        return set;
    }

    public static ItemSet CreateByNotGemsResource(ResourceType resourceType, int amount)
    {
        // Gems are refused here so that the caller has to choose between the free and the
        // purchased factory.
        if (resourceType == ResourceType.Gems)
            throw new ArgumentException("Please use other overload method");
        return CreateByResource(ResourcePlatformType.ANY, resourceType, amount, 0, 0);
    }

    public static ItemSet CreateByFreeGems(int amount) => CreateByResource(ResourcePlatformType.ANY, ResourceType.Gems, amount, 0, 0);

    public static ItemSet CreateByPurchaseGems(ResourcePlatformType platformType, int amount, int baseCost, int baseAmount)
        => CreateByResource(platformType, ResourceType.Gems, amount, baseCost, baseAmount);

    public void AddCard(int cardTypeId, int exp, int limitBreakCount, List<int>? cardAbilityParamaterTypeIdList, int amount)
    {
        // Checked before anything is added, so an unknown card id leaves the set as it was.
        if (!Master<CardType>.Exists(cardTypeId))
            throw new ArgumentException("存在しないカードをItemBoxに追加しようとしました ID:" + cardTypeId);
        Contents.Add(new Content(new CardData(cardTypeId, exp, limitBreakCount, cardAbilityParamaterTypeIdList), new Amount(amount)));
    }

    public void AddResource(ResourcePlatformType platformType, ResourceType resourceType, int amount, int baseCost, int baseAmount)
        => Contents.Add(new Content(new ResourceData(platformType, resourceType, baseCost, baseAmount), new Amount(amount)));

    /// <summary>There never was anything in it.</summary>
    public bool IsVoid() => !Contents.Exists(c => c.Amount.InitializeAmount >= 1);

    private static ItemSet CreateByResource(ResourcePlatformType platformType, ResourceType resourceType, int amount, int baseCost, int baseAmount)
    {
        var set = new ItemSet();
        set.AddResource(platformType, resourceType, amount, baseCost, baseAmount);
        return set;
    }
}
