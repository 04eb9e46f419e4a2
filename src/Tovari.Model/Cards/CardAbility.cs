using Velmora;

namespace Tovari;

public enum CardAbilityUnlockStatus : byte
{
    OK,
    Unlocked,
    MaterialsMissing,
    /// <summary>The card has no such ability, or the ability isn't released yet.</summary>
    DontHasAbility,
    /// <summary>The abilities on earlier sheets have to be unlocked first.</summary>
    DontOpened,
}

/// <summary>The abilities of a card, and which of them are unlocked. Players unlock them with materials, one sheet after the other.</summary>
public class CardAbility : IFlatSerializable<CardAbilityData>, IBaseFlatSerializable
{
    private readonly Dictionary<int, CardAbilityParamater> cardAbilities = [];
    private readonly CardType ownerCardType;

    /// <param name="unlockedCardAbilityIdList">Null if none is unlocked. The list is copied.</param>
    public CardAbility(CardType ownerCardType, List<int>? unlockedCardAbilityIdList)
    {
        this.ownerCardType = ownerCardType;
        UnlockedCardAbilityIdList = [.. unlockedCardAbilityIdList ?? []];
        CacheUnlockedCardAbilities();
    }

    /// <summary>Ids of <see cref="CardAbilityParamaterType"/>, in the order in which they were unlocked.</summary>
    public List<int> UnlockedCardAbilityIdList { get; private set; }

    /// <summary>The sheet whose abilities the player can unlock now, counted from 1; the last sheet if all abilities are unlocked.</summary>
    public int CurrentSheet => UnlockedCardAbilityIdList.Count == AllAbilityTypes.Count()
        ? Math.Max(1, SheetCount)
        : GetOwnerCardAbilityParamaterTypeList().Where(row => !IsUnlockedCardAbility(row.Id))
            .Select(static row => row.SheetNum).DefaultIfEmpty(1).Min();

    public int SheetCount => AllAbilityTypes.Select(static row => row.SheetNum).DefaultIfEmpty().Max();

    public bool HasUnlockedAbilities => UnlockedCardAbilityIdList.Count > 0;

    public bool IsAvailable => GetOwnerCardAbilityParamaterTypeList().Count > 0;

    /// <summary>The card's abilities, including unreleased ones. Cards whose symbol isn't a number have none.</summary>
    private IEnumerable<CardAbilityParamaterType> AllAbilityTypes =>
        int.TryParse(ownerCardType.Symbol, out var symbol) ? AbilitiesBySymbol.Current.BySymbol[symbol] : [];

    /// <summary>Returns the attack bonuses that the UI shows: the card's damage by kind of target, in percent of its normal damage.</summary>
    public static Dictionary<AbilityEnemyCategory, float> GetSpecialAttackRate(Card ownerCard)
    {
        var rates = new Dictionary<AbilityEnemyCategory, float>();
        if (ownerCard.Type.Branch == CardBranch.Ram)
            rates[AbilityEnemyCategory.Wall] = Unit.RAM_ATTACK_WALL_DAMAGE_RATIO.ToInt() * 100;
        // Bandits that prefer units as targets have no bonus against resource buildings.
        if (ownerCard.Type is { Branch: CardBranch.Bandit, Favorite: not CardFavorite.OtherSideUnit })
            rates[AbilityEnemyCategory.ResourceBuilding] = Unit.COMMON_TREASURE_DAMAGE_RATIO.ToInt() * 100;
        foreach (var category in Enum.GetValues<AbilityEnemyCategory>())
        {
            if (ownerCard.CardAbility.GetParameterValue(CardAbilityLogicType.UnitWeakDamageUp, category) is > 0 and var value)
                rates[category] = rates.GetValueOrDefault(category, 100) + value;
        }
        return rates;
    }

    /// <summary>Returns the released abilities of the card, whether unlocked or not.</summary>
    public List<CardAbilityParamaterType> GetOwnerCardAbilityParamaterTypeList()
    {
        var now = TimeService.GetCurrentServerTime();
        return [.. AllAbilityTypes.Where(row => row.GetIsReleased(now))];
    }

    public List<CardAbilityParamaterType> GetOwnerCardAbilityParamaterTypeList(int sheetNum) =>
        GetOwnerCardAbilityParamaterTypeList().FindAll(row => row.SheetNum == sheetNum);

    public bool IsUnlockedCardAbility(int id) => UnlockedCardAbilityIdList.Contains(id);

    public CardAbilityUnlockStatus CheckUnlockCardAbility(Player player, int id)
    {
        if (IsUnlockedCardAbility(id))
            return CardAbilityUnlockStatus.Unlocked;
        if (GetOwnerCardAbilityParamaterTypeList().Find(row => row.Id == id) is not { } row)
            return CardAbilityUnlockStatus.DontHasAbility;
        if (row.SheetNum != CurrentSheet)
            return CardAbilityUnlockStatus.DontOpened;
        var hasMaterials = row.UnlockMaterials.All(
            need => player.ItemBox.GetItemCount(ItemBox.CategoryType.CardAbilityMaterial, need.Key) >= need.Value);
        return hasMaterials ? CardAbilityUnlockStatus.OK : CardAbilityUnlockStatus.MaterialsMissing;
    }

    /// <summary>Pays for the ability and unlocks it, without checking whether that is possible.</summary>
    public void UnlockCardAbility(Player player, int id)
    {
        var row = Master<CardAbilityParamaterType>.Get(id);
        UnlockedCardAbilityIdList.Add(id);
        CacheUnlockedCardAbility(row);
        foreach (var (materialId, count) in row.UnlockMaterials)
        {
            player.ItemBox.SubtructItem(ItemBox.CategoryType.CardAbilityMaterial, materialId, count,
                ResourceChangeReason.UNLOCK_CARD_ABILITY, "::将兵アビリティの研鑽に使用");
        }
    }

    public CardAbilityUnlockStatus TryAndUnlockCardAbility(Player player, int id)
    {
        var status = CheckUnlockCardAbility(player, id);
        if (status == CardAbilityUnlockStatus.OK)
            UnlockCardAbility(player, id);
        return status;
    }

    /// <summary>Returns the value with the card's bonus applied.</summary>
    public int Calculate(int val, CardAbilityLogicType logicType, AbilityEnemyCategory enemyCategory) =>
        cardAbilities.TryGetValue(GetCardAbilityParamaterKey(logicType, enemyCategory), out var bonus) ? bonus.Calculate(val) : val;

    public int GetParameterValue(CardAbilityLogicType logicType, AbilityEnemyCategory enemyCategory) =>
        cardAbilities.GetValueOrDefault(GetCardAbilityParamaterKey(logicType, enemyCategory))?.Value ?? 0;

    /// <summary>Returns a copy of the card's bonus, or a bonus of 0 if there is none.</summary>
    public CardAbilityParamater GetCardAbilityParamaters(CardAbilityLogicType logicType, AbilityEnemyCategory enemyCategory) =>
        CardAbilityParamater.Create(logicType, enemyCategory, GetParameterValue(logicType, enemyCategory));

    public Offset<CardAbilityData> Serialize(FlatBufferBuilder fbb, bool finalize)
    {
        var ability = CardAbilityData.CreateCardAbilityData(
            fbb, CardAbilityData.CreateUnlockedIdListVector(fbb, UnlockedCardAbilityIdList.ToArray()));
        if (finalize)
            CardAbilityData.FinishCardAbilityDataBuffer(fbb, ability);
        return ability;
    }

    public void Deserialize(CardAbilityData? data)
    {
        UnlockedCardAbilityIdList = [.. FlatArray.ToNumbers<int>(data?.GetUnlockedIdListBytes())];
        CacheUnlockedCardAbilities();
    }

    public PartialByteArray SerializeRoot() => Make.SerializeToByteArray(this);

    private static int GetCardAbilityParamaterKey(CardAbilityLogicType logicType, AbilityEnemyCategory enemyCategory) =>
        (int)logicType + 100 * (int)enemyCategory;

    private void CacheUnlockedCardAbilities()
    {
        cardAbilities.Clear();
        foreach (var id in UnlockedCardAbilityIdList)
            CacheUnlockedCardAbility(Master<CardAbilityParamaterType>.Get(id));
    }

    private void CacheUnlockedCardAbility(CardAbilityParamaterType row)
    {
        var bonus = CardAbilityParamater.Create(row.LogicType, row.EnemyCategory, row.Value);
        if (!cardAbilities.TryAdd(GetCardAbilityParamaterKey(row.LogicType, row.EnemyCategory), bonus))
            cardAbilities[GetCardAbilityParamaterKey(row.LogicType, row.EnemyCategory)].Add(bonus, false);
    }

    /// <summary>Caches the abilities by card symbol until the masters are loaded again.</summary>
    private class AbilitiesBySymbol(List<CardAbilityParamaterType> rows)
    {
        private static AbilitiesBySymbol current = new([]);

        public static AbilitiesBySymbol Current =>
            Master<CardAbilityParamaterType>.GetList() is var list && current.Rows == list ? current : current = new AbilitiesBySymbol(list);

        public ILookup<int, CardAbilityParamaterType> BySymbol { get; } = rows.ToLookup(static row => row.CardSymbolId);

        private List<CardAbilityParamaterType> Rows { get; } = rows;
    }
}
