/*
 * Wraps a resource as a news reward and turns it into an ItemSet, with gems split into free and
 * purchased.
 */
namespace Tovari;

public class NewsResourceReward : NewsReward, IPurchasableResource
{
    private readonly ResourcePlatformType platformType;

    public NewsResourceReward(BaseResource? reward, ResourcePlatformType platformType, int baseCost, int baseAmount) : base(reward)
    {
        this.platformType = platformType;
        BaseCost = baseCost;
        BaseAmount = baseAmount;
    }

    public int BaseCost { get; }

    public int BaseAmount { get; }

    /// <summary>
    /// Throws on a null or mistyped reward, and so do the members below that read it.
    /// </summary>
    public BaseResource Reward => Get<BaseResource>();

    public override string TypeIdString => Reward.Type.ToString();

    public override long CardId => -1;

    public override int Count => Reward.Amount;

    public override ItemSet CreateItemSet()
    {
        if (Reward.Type != ResourceType.Gems)
            return ItemSet.CreateByNotGemsResource(Reward.Type, Count);
        // Platform, base cost and base amount reach the item set only for purchased gems.
        return this.IsFree() ? ItemSet.CreateByFreeGems(Count) : ItemSet.CreateByPurchaseGems(platformType, Count, BaseCost, BaseAmount);
    }
}
