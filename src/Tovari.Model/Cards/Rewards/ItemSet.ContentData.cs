/*
 * Defines what a reward set can contain and how each kind reaches the player. Callers work through
 * ContentData and pass the amount separately, since the content objects describe only the thing
 * itself. CanAddAll checks for room without changing the player, while Give hands over what fits
 * and reports the number given. The kinds differ in where they put things: card list, resources,
 * item box, storage or stamp database. EqualsData tells whether two contents are the same, and
 * EqualsCounting whether they compete for the same room.
 */
using Velmora;

namespace Tovari;

public partial class ItemSet
{
    /// <summary>A card, a resource or another object in the set, without its amount.</summary>
    public interface ContentData
    {
        string ProductName { get; }

        /// <summary>
        /// Meaningful only together with the kind of content, because the ids come from different
        /// tables. Resources have none and return -1.
        /// </summary>
        int ProductId { get; }

        /// <summary>Whether this version of the game supports the content. Its master data can be missing if the server is newer.</summary>
        bool IsSupported => true;

        /// <summary>
        /// Takes the whole amount that is to be added, so contents that share a limit according to
        /// EqualsCounting have to be summed up first.
        /// </summary>
        bool CanAddAll(Player player, int totalAmount);

        /// <summary>Gives the player as many objects as he has room for, and returns their number.</summary>
        int Give(Player player, int amount, ResourceChangeReason reason, string comment = "", long presentId = -1);

        bool EqualsData(ContentData contentData);

        /// <summary>Returns whether both contents count towards the same limit, such as the size of the card box.</summary>
        bool EqualsCounting(ContentData contentData) => EqualsData(contentData);

        /// <summary>
        /// Statues and stamps keep this default and throw. Cards, resources and items override it.
        /// </summary>
        void PushToBattleReward(BattleReward reward, Player ownPlayer, int amount) =>
            throw new NotSupportedException($"{this} can't be the reward of a battle. Use cards, resources or items.");

        /// <summary>
        /// Makes an object for display. Only a resource passes the amount on to it.
        /// </summary>
        ICardBoxElement CreateBoxElem(int amount);

        string GetDisplayName(bool isNeedLevel);
    }

    [WireType]
    public class CardData(int typeId, int exp, int limitBreakCount, List<int>? cardAbilityParamaterTypeIdList) : ContentData
    {
        public int TypeId { get; private set; } = typeId;

        public int Exp { get; private set; } = exp;

        public int LimitBreakCount { get; private set; } = limitBreakCount;

        /// <summary>Ids of the abilities that are already unlocked; null for none.</summary>
        public List<int>? CardAbilityParamaterTypeIdList { get; private set; } = cardAbilityParamaterTypeIdList;

        /// <summary>
        /// A general word for any card. GetDisplayName falls back on it when the card has no master
        /// record.
        /// </summary>
        public string ProductName => "将兵";

        public int ProductId => TypeId;

        public bool IsSupported => Master<CardType>.Exists(TypeId);

        /// <summary>
        /// Builds a new card on each call, so Give can call it once per copy. Callers that only
        /// need a name or a level pass 0 for both ids.
        /// </summary>
        public Card CreateCard(long playerId, long cardId) =>
            new(playerId, Master<CardType>.Get(TypeId), Exp, LimitBreakCount, CardAbilityParamaterTypeIdList, cardId);

        public bool CanAddAll(Player player, int totalAmount) => player.CanAddCard(totalAmount);

        public int Give(Player player, int amount, ResourceChangeReason reason, string comment = "", long presentId = -1)
        {
            // With a maximum of 100 cards and 97 owned, an amount of 5 gives 3. If the box holds
            // more than its maximum, the difference is negative and becomes 0. A negative amount
            // makes Clamp throw.
            var count = Math.Clamp(player.MaxCardCount - player.Cards.Count, 0, amount);
            for (var i = 0; i < count; i++)
                player.AddCard(CreateCard(player.Id, 0), reason, comment, presentId);
            return count;
        }

        public bool EqualsData(ContentData contentData) => contentData is CardData other
            && (TypeId, Exp, LimitBreakCount) == (other.TypeId, other.Exp, other.LimitBreakCount);

        /// <summary>
        /// Cards of all types fill the same box, so any two of them count together.
        /// </summary>
        public bool EqualsCounting(ContentData contentData) => contentData is CardData;

        public void PushToBattleReward(BattleReward reward, Player ownPlayer, int amount) => reward.RewardCards.Add(CreateCard(ownPlayer.Id, 0));

        public ICardBoxElement CreateBoxElem(int amount) => CreateCard(0, 0);

        public string GetDisplayName(bool isNeedLevel)
        {
            // CreateCard needs the master record, so this check has to come first.
            if (!IsSupported)
                return ProductName;
            var card = CreateCard(0, 0);
            return isNeedLevel ? $"{card.DisplayName} レベル{card.Level}" : card.DisplayName;
        }

        public override string ToString()
        {
            var card = CreateCard(0, 0);
            return $"Card:{TypeId},Lv:{card.Level},LimitBreakCount:{card.LimitBreakCount}";
        }
    }

    [WireType]
    public class ResourceData(ResourcePlatformType platformType, ResourceType type, int baseCost, int baseAmount) : ContentData, IPurchasableResource
    {
        public ResourcePlatformType PlatformType { get; private set; } = platformType;

        public ResourceType Type { get; private set; } = type;

        /// <summary>Price of the pack from which the gems come; 0 for free gems and other resources.</summary>
        public int BaseCost { get; private set; } = baseCost;

        /// <summary>Number of gems in the pack from which they come; 0 for free gems and other resources.</summary>
        public int BaseAmount { get; private set; } = baseAmount;

        public string ProductName => NameUtils.GetDisplayName(Type);

        public int ProductId => -1;

        /// <summary>
        /// The sum is a long because two large int amounts could overflow and then seem to fit. A
        /// resource that the player's resources don't contain gives false.
        /// </summary>
        public bool CanAddAll(Player player, int totalAmount) =>
            player.Resources.GetResourceByType(Type) is { } resource && (long)resource.Amount + totalAmount <= resource.MaxAmount;

        /// <summary>Returns 0 for a resource that <see cref="UserResources"/> doesn't contain.</summary>
        public int Give(Player player, int amount, ResourceChangeReason reason, string comment = "", long presentId = -1)
        {
            // Gems need their own arms before the general one, because free and purchased gems are
            // booked separately, and purchased ones carry their platform and the price and size of
            // their pack.
            var detail = player.Resources.GetResourceByType(Type) switch
            {
                PrioritizedResources gems when this.IsFree() => gems.AddForFree(amount, reason, comment, true, presentId),
                PrioritizedResources gems => gems.AddForPurchased(PlatformType, amount, BaseCost, BaseAmount, reason, comment, true, presentId),
                { } resource => resource.Add(amount, reason, comment, true, presentId),
                null => null,
            };
            // OverAmount is what didn't fit: of 500 with 120 over, 380 were given. Without a
            // detail the whole amount counts as over, which gives 0.
            return amount - (detail?.OverAmount ?? amount);
        }

        /// <summary>
        /// The pack's price and size are compared as well, so gems from different packs remain
        /// separate contents.
        /// </summary>
        public bool EqualsData(ContentData contentData) => contentData is ResourceData other
            && (PlatformType, Type, BaseCost, BaseAmount) == (other.PlatformType, other.Type, other.BaseCost, other.BaseAmount);

        /// <summary>
        /// The limit applies to the resource as a whole, so here the platform and the pack don't
        /// matter, unlike in EqualsData.
        /// </summary>
        public bool EqualsCounting(ContentData contentData) => contentData is ResourceData other && Type == other.Type;

        public void PushToBattleReward(BattleReward reward, Player ownPlayer, int amount) =>
            reward.RewardResources.Add(new RewardResource(Type, amount));

        public ICardBoxElement CreateBoxElem(int amount) => new RewardResource(Type, amount);

        public string GetDisplayName(bool isNeedLevel) => ProductName;

        public override string ToString() => $"Resource:{Type},baseCost:{BaseCost},baseAmount:{BaseAmount}";
    }

    /// <summary>
    /// Only names an item. Within ItemSet this name hides the ItemData that Item serializes, which
    /// also holds the number.
    /// </summary>
    [WireType]
    public class ItemData(ItemBox.CategoryType category, int typeId) : ContentData
    {
        public ItemBox.CategoryType Category { get; private set; } = category;

        public int TypeId { get; private set; } = typeId;

        public string ProductName => Category.ToDisplayName();

        public int ProductId => TypeId;

        public bool IsSupported => ItemBox.ExistsItem(Category, TypeId);

        /// <summary>
        /// The stack has 0 items and isn't in a player's box. Throws a KeyNotFoundException if
        /// IsSupported is false.
        /// </summary>
        public Item CreateItem() => ItemBox.CreateNewItem(Category, TypeId);

        /// <summary>
        /// SafeGetItem supplies an empty stack if the player has none, so the check also works for
        /// a first item. The limit applies to each id separately, which is why EqualsCounting keeps
        /// its default.
        /// </summary>
        public bool CanAddAll(Player player, int totalAmount) => player.ItemBox.SafeGetItem(Category, TypeId).CanAdd(totalAmount);

        /// <summary>
        /// AddItem returns the overflow, so the difference is the number given. An amount below 1
        /// throws.
        /// </summary>
        public int Give(Player player, int amount, ResourceChangeReason reason, string comment = "", long presentId = -1) =>
            amount - player.ItemBox.AddItem(Category, TypeId, amount, reason, comment, presentId);

        public bool EqualsData(ContentData contentData) =>
            contentData is ItemData other && (Category, TypeId) == (other.Category, other.TypeId);

        /// <summary>
        /// Unlike CreateItem, this stack carries the amount, because the reward list stores nothing
        /// else about it.
        /// </summary>
        public void PushToBattleReward(BattleReward reward, Player ownPlayer, int amount) =>
            reward.RewardItems.Add(ItemBox.CreateNewItem(Category, TypeId, amount));

        public ICardBoxElement CreateBoxElem(int amount) => CreateItem();

        /// <summary>
        /// Without a master record CreateItem would throw, so the category's name has to do.
        /// </summary>
        public string GetDisplayName(bool isNeedLevel) => IsSupported ? CreateItem().DisplayName : ProductName;

        public override string ToString() => $"Item:{Category},ID:{TypeId}";
    }

    /// <summary>A statue, which the player receives in his storage.</summary>
    [WireType]
    public class StorableData(int type) : ContentData
    {
        /// <summary>A <see cref="DecorationType"/>.</summary>
        public int Type { get; private set; } = type;

        public string ProductName => "銅像";

        public int ProductId => Type;

        /// <summary>
        /// The limit holds for each type of statue, so only statues of the same type count.
        /// </summary>
        public bool CanAddAll(Player player, int totalAmount) =>
            player.StorageData.Get((DecorationType)Type) + totalAmount <= StorageData.MAX_PER_ITEM;

        /// <summary>
        /// StorageData.Add returns how many found no room.
        /// </summary>
        public int Give(Player player, int amount, ResourceChangeReason reason, string comment = "", long presentId = -1) =>
            amount - player.StorageData.Add((DecorationType)Type, amount, true);

        public bool EqualsData(ContentData contentData) => contentData is StorableData other && Type == other.Type;

        public ICardBoxElement CreateBoxElem(int amount) => new StatueElement((DecorationType)Type);

        public string GetDisplayName(bool isNeedLevel) => NameUtils.ToStringExt((DecorationType)Type);

        public override string ToString() => $"StorableData[{GetDisplayName(false)}]";
    }

    /// <summary>A set of stamps that are always given together.</summary>
    [WireType]
    public class StampData(int[] ids) : ContentData
    {
        /// <summary>
        /// Needs at least one id, because ProductName and ProductId read the first one, which
        /// stands for the whole set.
        /// </summary>
        public int[] Ids { get; private set; } = ids;

        public string ProductName => Master<Stamp>.GetOrDefault(Ids[0])?.Name ?? "スタンプ";

        public int ProductId => Ids[0];

        public bool CanAddAll(Player player, int totalAmount) => true;

        public int Give(Player player, int amount, ResourceChangeReason reason, string comment = "", long presentId = -1)
        {
            // The database holds each id once and ignores those it already has. A larger amount
            // therefore adds nothing more, and nothing is reported as left over.
            Array.ForEach(Ids, id => player.StampDatabase.Add(id, true));
            return amount;
        }

        /// <summary>
        /// Order and repetitions don't matter: [1, 2] equals [2, 1, 1].
        /// </summary>
        public bool EqualsData(ContentData contentData) => contentData is StampData other && Ids.ToHashSet().SetEquals(other.Ids);

        public ICardBoxElement CreateBoxElem(int amount) => new StampRewardDefinition(Ids);

        /// <summary>
        /// The suffix marks a set of several stamps named after its first one. If that stamp has no
        /// master record, the general word stands alone.
        /// </summary>
        public string GetDisplayName(bool isNeedLevel) =>
            Master<Stamp>.Exists(Ids[0]) && Ids.Length > 1 ? ProductName + "等（セット）" : ProductName;

        public override string ToString() => $"StampData[{CommandUtils.ArrayToString(Ids)}]";
    }
}
