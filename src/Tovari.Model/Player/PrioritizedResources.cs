/*
 * Keeps a player's gems in batches with a common platform, price and pack size, sorted by rising
 * priority. The inherited amount is a cached total of the batches that can be spent on the current
 * platform; UpdateTotal has to run after the batches or the platform change. Adding goes through
 * AddPrioritized to AddToBatch, and spending through Subtract to SubtractFromBatches, which starts
 * at the end of the list. Both then notify the general observers and afterwards their own, which
 * receive the change of each batch.
 */
namespace Tovari;

/// <summary>
/// The gems of a player, in batches that store whether and for how much they were bought. The amount only includes the gems that can be spent
/// here, not those that were bought on another platform.
/// </summary>
public class PrioritizedResources : BaseResource
{
    /// <summary>
    /// Bought gems from records without prices count as packs of 1 gem for a price of 1. As neither
    /// number is 0, they stay apart from the free batch.
    /// </summary>
    private const int CONVERT_BASE_COST = 1;
    private const int CONVERT_BASE_AMOUNT = 1;

    // Sorted by priority. Gems are spent from the end: first the free ones, then the most expensive ones.
    private List<PrioritizedResource> resources = [];
    /// <summary>
    /// Decides which bought gems count here. With 10 free gems, 30 from Android and 20 from iOS,
    /// the amount is 40 on Android and 30 on iOS; the others stay in the list untouched.
    /// </summary>
    private ResourcePlatformType resourcePlatformType;
    private ActionWrapper<PrioritizedResourcesChangeDetails> onPurchasedObservers = new();
    private ActionWrapper<PrioritizedResourcesChangeDetails> onSubtractObservers = new();

    public PrioritizedResources() : base(ResourceType.Gems)
    {
    }

    public int FreeAmount => resources.Where(static batch => batch.IsFree()).Sum(static batch => batch.Amount);

    /// <summary>
    /// Covers only bought gems that can be spent on the current platform, because Amount leaves out
    /// the others.
    /// </summary>
    public int PurchaseAmount => Amount - FreeAmount;

    /// <summary>The setter adds free gems, or spends gems, to reach the new amount.</summary>
    public override int Amount
    {
        get => amount;
        protected set
        {
            // Works on the batches directly, so neither purchase nor subtract observers are
            // called. A negative value counts as 0: from 40, setting −5 takes away 40.
            if (value > amount)
                AddToBatch(ResourcePlatformType.ANY, 0, 0, value - amount);
            else
                SubtractFromBatches(amount - Math.Max(0, value), IsSpendable, new(Type, ResourceChangeReason.UNKNOWN, 0, resourcePlatformType));
            UpdateTotal();
        }
    }

    public IResourceChangeDetail AddForFree(int x, ResourceChangeReason reason, string comm = "", bool logIfMax = true, long presentId = -1) =>
        AddPrioritized(ResourcePlatformType.ANY, x, 0, 0, reason);

    /// <param name="purchasedCost">The price of the pack that contained the gems; 0 for free gems.</param>
    /// <param name="purchasedAmount">How many gems that pack had; 0 for free gems.</param>
    public IResourceChangeDetail AddForPurchased(
        ResourcePlatformType platformType, int x, int purchasedCost, int purchasedAmount, ResourceChangeReason reason, string comm = "",
        bool logIfMax = true, long presentId = -1)
    {
        // Free gems need 0 for both numbers, gems of a platform need both to be non-zero. A price
        // of 600 for 120 gems on Android passes, 600 for 0 gems throws. The pack size is later
        // used as a divisor.
        if (platformType == ResourcePlatformType.ANY ? purchasedCost != 0 || purchasedAmount != 0 : purchasedCost == 0 || purchasedAmount == 0)
            throw new ArgumentException("Unexpected argments !!");
        return AddPrioritized(platformType, x, purchasedCost, purchasedAmount, reason);
    }

    /// <summary>
    /// This signature can't tell which batch the gems belong to, so it is blocked.
    /// </summary>
    public override IResourceChangeDetail Add(
        int x, ResourceChangeReason reason, string comm = "", bool logIfMax = true, long presentId = -1, string targetName = "") =>
        throw new InvalidOperationException("Please use AddForPurchased or AddForFree method.");

    /// <summary>
    /// Allows free gems, which are therefore spent before bought ones.
    /// </summary>
    public override IResourceChangeDetail Subtract(int x, ResourceChangeReason reason, string comm = "", string targetName = "") =>
        Subtract(x, reason, comm, targetName, false);

    /// <summary>Subtracts at most the available amount. Callers must check first whether it is enough.</summary>
    public IResourceChangeDetail Subtract(int x, ResourceChangeReason reason, string comm, string targetName, bool isOnlyPurchase) =>
        Subtract(x, reason, resourcePlatformType, batch => IsSpendable(batch) && !(isOnlyPurchase && batch.IsFree()));

    /// <summary>Subtracts gems from a single batch.</summary>
    public IResourceChangeDetail SubtractForSupport(
        ResourcePlatformType platformType, int x, int baseCost, int baseAmount, ResourceChangeReason reason, string comm = "") =>
        Subtract(x, reason, platformType, batch => batch.IsEqualsKey(platformType, baseCost, baseAmount));

    /// <summary>
    /// Calculated from the batches for the given platform, which doesn't have to be the current
    /// one.
    /// </summary>
    public int CalcAmount(ResourcePlatformType platformType) => GetSpendableBatches(platformType).Sum(static batch => batch.Amount);

    public int CalcPurchaseAmount(ResourcePlatformType platformType) =>
        GetSpendableBatches(platformType).Where(static batch => !batch.IsFree()).Sum(static batch => batch.Amount);

    /// <summary>Returns the price that was paid for the remaining purchased gems.</summary>
    public int CalcPurchasePrize(ResourcePlatformType platformType) =>
        GetSpendableBatches(platformType).Where(static batch => !batch.IsFree()).Sum(static batch => batch.Amount * batch.BaseCost / batch.BaseAmount);

    /// <summary>Returns the total, the free and the purchased amount, first for Android, then for iOS.</summary>
    public int[] GetAmountsForSupportTool() =>
    [
        CalcAmount(ResourcePlatformType.ANDROID), FreeAmount, CalcPurchaseAmount(ResourcePlatformType.ANDROID),
        CalcAmount(ResourcePlatformType.IOS), FreeAmount, CalcPurchaseAmount(ResourcePlatformType.IOS),
    ];

    /// <summary>
    /// One array per batch, of all platforms, with amount, pack size, price and platform number in
    /// this order. Free gems come last, as in the list.
    /// </summary>
    public List<int[]> GetDetailsForSupportTool() =>
        resources.ConvertAll(static batch => (int[])[batch.Amount, batch.BaseAmount, batch.BaseCost, (int)batch.PlatformType]);

    /// <summary>
    /// Starts with iOS, unlike GetAmountsForSupportTool. Bought gems without a platform, from old
    /// records, are counted for both.
    /// </summary>
    public int[] GetAmauntsForRepaymentForm() =>
    [
        CalcPurchaseAmount(ResourcePlatformType.IOS), CalcPurchasePrize(ResourcePlatformType.IOS),
        CalcPurchaseAmount(ResourcePlatformType.ANDROID), CalcPurchasePrize(ResourcePlatformType.ANDROID),
    ];

    /// <summary>
    /// Leaves the batches alone but can change Amount, and doesn't call the change observers.
    /// </summary>
    public void SetResourcePlatformType(ResourcePlatformType type)
    {
        resourcePlatformType = type;
        UpdateTotal();
    }

    /// <summary>Adds a handler that <see cref="AddForPurchased"/> and <see cref="AddForFree"/> call.</summary>
    public void AddPurchasedObserver(Action<PrioritizedResourcesChangeDetails> handler) => onPurchasedObservers += handler;

    public void RemovePurchasedObserver(Action<PrioritizedResourcesChangeDetails> handler) => onPurchasedObservers -= handler;

    /// <summary>
    /// The handler runs after each Subtract or SubtractForSupport, even if nothing was taken. The
    /// total is already updated by then.
    /// </summary>
    public void AddSubtractObserver(Action<PrioritizedResourcesChangeDetails> handler) => onSubtractObservers += handler;

    public void RemoveSubtractObserver(Action<PrioritizedResourcesChangeDetails> handler) => onSubtractObservers -= handler;

    public override void ClearObservers()
    {
        base.ClearObservers();
        (onPurchasedObservers, onSubtractObservers) = (new(), new());
    }

    public override BaseResource Clone()
    {
        var clone = (PrioritizedResources)base.Clone();
        // Batches are mutable, so the copy needs its own. Otherwise spending in a simulated battle
        // would reduce the batches of the real player.
        clone.resources = CloneBatches();
        return clone;
    }

    public override void SyncResource(BaseResource srcRes)
    {
        // Copies the batches but keeps this object's platform, so the total can differ from that
        // of the source.
        resources = ((PrioritizedResources)srcRes).CloneBatches();
        UpdateTotal();
        ExecuteChangeObservers();
    }

    public override void Deserialize(BaseResourceData data)
    {
        base.Deserialize(data);
        // Replaces earlier batches. If the record has neither of the two formats below, the list
        // stays empty and the amount becomes 0, whatever amount the record states.
        resources = [];
        if (data.GetSpecialization(new PrioritizedResourcesData()) is { } batches)
        {
            for (var i = 0; i < batches.ResourcesLength; i++)
            {
                // The vectors are parallel: entry i of each describes the same batch. Price, size
                // and platform are fixed at construction, so they are read before the amount.
                var batch = new PrioritizedResource(batches.GetPlatformTypes(i), batches.GetBaseCosts(i), batches.GetBaseAmounts(i));
                batch.Deserialize(batches.GetResources(i) ?? throw RecordVerifier.CreateError("the list of gems", "has an empty entry"));
                resources.Add(batch);
            }
            resourcePlatformType = batches.ResourcePlatformType;
            // Batches are written in list order and normally need no sorting. OrderBy is stable,
            // so those with equal priority keep their order.
            if (resources.Exists(static batch => batch.Priority < 0))
                resources = [.. resources.OrderBy(static batch => batch.Priority)];
        }
        else if (data.GetSpecialization(new GemResourceData()) is { } gems)
        {
            // An older format that didn't store prices.
            AddToBatch(ResourcePlatformType.ANY, CONVERT_BASE_COST, CONVERT_BASE_AMOUNT, gems.PurchaseAmount);
            // The rest is free. Of 100 gems with 30 purchased, 30 go to the batch with the price
            // of 1 and 70 to the free one; a rest of 0 or less adds nothing.
            AddToBatch(ResourcePlatformType.ANY, 0, 0, data.Amount - gems.PurchaseAmount);
        }
        // Overwrites the total that the base class read, so that it matches the batches.
        UpdateTotal();
    }

    protected override void SerializeSpecialization(FlatBufferBuilder fbb, out ResourceUnion type, out int offset)
    {
        type = ResourceUnion.PrioritizedResourcesData;
        // The platform is stored even without gems. The missing vectors read back as length 0.
        if (resources.Count == 0)
        {
            offset = PrioritizedResourcesData.CreatePrioritizedResourcesData(fbb, resourcePlatformType: resourcePlatformType).Value;
            return;
        }
        // The vectors are arguments and therefore finished before the table is started, as
        // FlatBuffers requires. All follow the order of the list, on which Deserialize relies.
        var batches = FlatArray.Serialize(fbb, resources);
        offset = PrioritizedResourcesData.CreatePrioritizedResourcesData(
            fbb,
            PrioritizedResourcesData.CreateResourcesVector(fbb, batches),
            PrioritizedResourcesData.CreateBaseCostsVector(fbb, [.. resources.Select(static batch => batch.BaseCost)]),
            PrioritizedResourcesData.CreateBaseAmountsVector(fbb, [.. resources.Select(static batch => batch.BaseAmount)]),
            PrioritizedResourcesData.CreatePlatformTypesVector(fbb, [.. resources.Select(static batch => batch.PlatformType)]),
            resourcePlatformType).Value;
    }

    private IEnumerable<PrioritizedResource> GetSpendableBatches(ResourcePlatformType platformType) =>
        resources.Where(batch => batch.PlatformType == ResourcePlatformType.ANY || batch.PlatformType == platformType);

    /// <summary>
    /// Has to agree with GetSpendableBatches for the current platform. Otherwise Amount would
    /// promise gems that Subtract can't take, or hide some that it can.
    /// </summary>
    private bool IsSpendable(PrioritizedResource batch) =>
        batch.PlatformType == ResourcePlatformType.ANY || batch.PlatformType == resourcePlatformType;

    private List<PrioritizedResource> CloneBatches() => resources.ConvertAll(static batch => (PrioritizedResource)batch.Clone());

    /// <summary>
    /// Writes the field and not the property, whose setter would add or remove gems.
    /// </summary>
    private void UpdateTotal() => amount = CalcAmount(resourcePlatformType);

    private PrioritizedResourcesChangeDetails AddPrioritized(
        ResourcePlatformType platformType, int x, int baseCost, int baseAmount, ResourceChangeReason reason)
    {
        if (x < 0)
            throw new ArgumentException("Please don't use add for amounts < 0!");
        // Only what fits below the maximum is added and the rest is reported as OverAmount. With a
        // maximum of 1000, 990 gems and x = 25, 10 are added and 15 are over. If the amount
        // already exceeds the maximum, nothing is added.
        var added = Math.Min(x, Math.Max(0, MaxAmount - amount));
        var details = new PrioritizedResourcesChangeDetails(Type, reason, x - added, platformType);
        // Recorded even if nothing fitted, so observers always find one entry.
        details.AddDetail(platformType, added, baseCost, baseAmount);
        AddToBatch(platformType, baseCost, baseAmount, added);
        UpdateTotal();
        if (x > 0)
            ExecuteChangeObservers();
        onPurchasedObservers.Execute(details);
        return details;
    }

    private void AddToBatch(ResourcePlatformType platformType, int baseCost, int baseAmount, int x)
    {
        // Prevents empty batches, for example when the maximum was already reached.
        if (x <= 0)
            return;
        var batch = resources.Find(batch => batch.IsEqualsKey(platformType, baseCost, baseAmount));
        if (batch == null)
        {
            batch = new PrioritizedResource(platformType, baseCost, baseAmount);
            batch.Initialize(MaxAmount, 0);
            // Inserting before the first higher priority keeps the list sorted, and equal ones
            // stay in order of arrival. A pack of 120 for 600 gets (600 << 8) / 120 << 8 = 327680,
            // plus 720 >> 7 = 5. A pack of 240 for 1200 has the same price per gem but gets 11 in
            // the low bits, so it is spent earlier.
            var next = resources.FindIndex(other => other.Priority > batch.Priority);
            resources.Insert(next < 0 ? resources.Count : next, batch);
        }
        batch.SetAmount(batch.Amount + x);
    }

    private PrioritizedResourcesChangeDetails Subtract(
        int x, ResourceChangeReason reason, ResourcePlatformType platformType, Predicate<PrioritizedResource> condition)
    {
        // Filled by SubtractFromBatches. Its DiffAmount shows how much was really taken, which can
        // be less than x.
        var details = new PrioritizedResourcesChangeDetails(Type, reason, 0, platformType);
        SubtractFromBatches(x, condition, details);
        UpdateTotal();
        if (x > 0)
            ExecuteChangeObservers();
        onSubtractObservers.Execute(details);
        return details;
    }

    private void SubtractFromBatches(int x, Predicate<PrioritizedResource> condition, PrioritizedResourcesChangeDetails details)
    {
        // Running backwards takes the highest priority first and lets RemoveAt drop a batch
        // without shifting those still to come. With 10 free gems and 50 bought ones, x = 30
        // removes the free batch and leaves 30 bought gems; the details are −10 and −20.
        for (var i = resources.Count - 1; i >= 0; i--)
        {
            var batch = resources[i];
            if (!condition(batch))
                continue;
            // A negative x takes nothing, and a batch never gives more than it has. What is still
            // missing after the last batch is dropped without an error.
            var taken = Math.Clamp(x, 0, batch.Amount);
            batch.SetAmount(batch.Amount - taken);
            details.AddDetail(batch.PlatformType, -taken, batch.BaseCost, batch.BaseAmount);
            if (batch.Amount == 0)
                resources.RemoveAt(i);
            x -= taken;
            // Only checked after the first batch, so that the details aren't empty for a price of 0.
            if (x <= 0)
                return;
        }
    }
}

/// <summary>One batch of gems: the free ones, or those from packs with the same price, size and platform.</summary>
public class PrioritizedResource(ResourcePlatformType platformType, int baseCost, int baseAmount)
    : BaseResource(ResourceType.Gems), IPurchasableResource
{
    /// <summary>
    /// ANY marks gems that can be spent on each platform, as free ones can.
    /// </summary>
    public ResourcePlatformType PlatformType { get; } = platformType;

    /// <summary>The price of a pack; 0 for free gems.</summary>
    public int BaseCost { get; } = baseCost;

    /// <summary>The gems of a pack; 0 for free gems.</summary>
    public int BaseAmount { get; } = baseAmount;

    /// <summary>The order in which gems are spent, highest first: free gems, then those with the highest price per gem.</summary>
    public int Priority { get; } = baseAmount == 0
        ? int.MaxValue
        : ((baseCost << 8) / baseAmount << 8) | ((baseCost + baseAmount >> 7) & 255);

    /// <summary>
    /// The amount isn't part of the key, so gems from equal packs share one batch.
    /// </summary>
    public bool IsEqualsKey(ResourcePlatformType platformType, int baseCost, int baseAmount) =>
        (PlatformType, BaseCost, BaseAmount) == (platformType, baseCost, baseAmount);
}

/// <summary>The result of one change of the gems, by batches.</summary>
public readonly record struct PrioritizedResourcesChangeDetails(
    ResourceType Type, ResourceChangeReason Reason, int OverAmount, ResourcePlatformType PlatformType) : IResourceChangeDetail
{
    /// <summary>
    /// Copies of this struct share the list, so entries that SubtractFromBatches adds to its copy
    /// are visible to the caller. The list only exists if the constructor with parameters ran; in a
    /// default value it is null.
    /// </summary>
    public List<PrioritizedResourcesChangeDetail> Details { get; } = [];

    /// <summary>
    /// Positive for added gems, negative for spent ones.
    /// </summary>
    public int DiffAmount => Details.Sum(static detail => detail.DiffAmount);

    public bool ContainsPurchase => Details.Exists(static detail => !detail.IsFree());

    public void AddDetail(ResourcePlatformType platformType, int x, int baseCost, int baseAmount) =>
        Details.Add(new(x, baseCost, baseAmount, platformType));
}

/// <summary>The change of one batch.</summary>
public readonly record struct PrioritizedResourcesChangeDetail(int DiffAmount, int BaseCost, int BaseAmount, ResourcePlatformType PlatformType)
    : IPurchasableResource;
