using Velmora;

namespace Tovari;

/// <summary>Whether a card can evolve, and if not, what it lacks first.</summary>
public enum CanEvolveType : byte
{
    Ok,
    AlreadyMax,
    LevelTooLow,
    Evolving,
    MaterialsMissing,
    ResourcesTooLow,
    QuestNotCompleted,
    LimitBreakingCountNotCompleted,
}

/// <summary>How a card gets better: experience, limit breaks and evolution.</summary>
public partial class Card
{
    public const int MAX_COUNT_OF_LIMIT_BREAK = 4;
    public const int EXTENSION_LV_BY_LIMIT_BREAK = 5;

    // How much more experience a card gives to one that is like it.
    private const int SAME_SYMBOL_EXP_RATIO = 10;
    private const int SAME_CHARA_EXP_RATIO = 3;
    private const int SAME_BRANCH_EXP_RATIO = 2;

    // By level, from the first one on.
    private int[]? needExpList;

    public event Action? EvolveObservers;

    /// <summary>Since the first level. The level follows from it.</summary>
    public int Exp { get; private set; }

    public int Level => CalculateLevel(Exp);

    public int LimitBreakCount { get; private set; }

    public int CurrentMaxLevel => GetMaxLevelByLimitBreakCount(LimitBreakCount);

    public bool IsMaxLevel => Level >= CurrentMaxLevel;

    public bool IsMaxLimitBreak => LimitBreakCount >= MAX_COUNT_OF_LIMIT_BREAK;

    /// <summary>There are cards that can't break limits at all.</summary>
    public bool IsEnableLimitBreak => GetLimitBreakMaterialCount() > 0;

    public bool IsFinalEvolution => Type.IsFinalEvolution();

    public int NeedLevelForEvolution => GetMaxLevelByLimitBreakCount(GetEvolutionNeedLimitBreakingCount());

    public bool IsEnoughEvolutionLevel => Level >= NeedLevelForEvolution;

    public TimeSpan EvolutionTime => new(Type.EvolutionTime);

    public int GetMaxLevelByLimitBreakCount(int count) => Type.MaxLv + EXTENSION_LV_BY_LIMIT_BREAK * count;

    public int CalculateLevel(int exp)
    {
        // Where the first levels cost nothing, a new card still begins with the first one.
        if (exp == 0)
            return 1;
        var index = Array.BinarySearch(GetNeedExpList(), exp);
        return index >= 0 ? index + 1 : ~index;
    }

    /// <summary>The experience from which on a card has the level, which is kept within the card's limits.</summary>
    public int GetNeedExpByLevel(int level) => GetNeedExpList()[Math.Clamp(level, 1, CurrentMaxLevel) - 1];

    public int[] GetNeedExpList() => needExpList ??= CreateNeedExpList();

    /// <summary>The level after some more experience.</summary>
    public int GetNextLevel(int addExp) => CalculateLevel(Exp + addExp);

    public int GetNextLevelExp() => GetNextLevelExp(Level);

    public int GetNextLevelExp(int level) => GetNeedExpByLevel(level + 1);

    /// <summary>How far the card is in its level, from 0 to 1. No number at the highest level.</summary>
    public float GetExpRate()
    {
        var start = GetNeedExpByLevel(Level);
        return (float)(Exp - start) / (GetNextLevelExp() - start);
    }

    /// <summary>Stops at the beginning of the highest level.</summary>
    public void AddExp(int addExp, ResourceChangeReason reason, string comm) =>
        Exp = (int)Math.Min((long)Exp + addExp, GetNeedExpByLevel(CurrentMaxLevel));

    /// <summary>Heeds no limit.</summary>
    public void SetExpForce(int exp) => Exp = exp;

    /// <summary>How many cards of its kind one limit break uses up.</summary>
    public int GetLimitBreakMaterialCount() => Type.LimitBreakMaterialCount;

    public bool IsLimitBreakMaterial(Card material) => material.Type.Symbol == Type.Symbol;

    public bool CanLimitBreak(Player player)
    {
        var refusal = !IsEnableLimitBreak ? "レベル上限突破が無効"
            : IsMaxLimitBreak ? "レベル上限突破MAX"
            : !player.HasEnoughLimitBreakingMaterial(this) ? "素材が足りない"
            : null;
        if (refusal != null)
            LogService.LogWarning(refusal);
        return refusal == null;
    }

    /// <summary>Uses up no materials: that is the caller's.</summary>
    public void ExecuteLimitBreak()
    {
        if (IsMaxLimitBreak)
            throw new InvalidOperationException("もう上限突破できません");
        LimitBreakCount++;
        needExpList = null;
    }

    public int GetEvolutionNeedLimitBreakingCount() => Type.EvolutionNeedLimitBreakingCount;

    public Pair<ResourceType, int> GetEvolutionResource() => Type.GetEvolutionResource();

    public Dictionary<EvolutionMaterialType, int> GetEvolutionMaterialTypes() => Type.GetEvolutionMaterialTypes();

    public bool HasEvolutionQuest(Player player) =>
        Type.EvolutionQuestId < 0 || player.QuestData.IsQuestCompletedAndCollected(Type.EvolutionQuestId);

    public bool HasEvolutionMaterials(Player player) => GetEvolutionMaterialTypes().All(
        need => player.ItemBox.GetItemCount(ItemBox.CategoryType.EvolutionMaterial, need.Key.Id) >= need.Value);

    public bool HasEvolutionResource(Player player)
    {
        var price = GetEvolutionResource();
        return player.Resources.GetResourceAmountByType(price.t1) >= price.t2;
    }

    public CanEvolveType CheckSelectEvolution(Player owner)
    {
        if (IsFinalEvolution)
            return CanEvolveType.AlreadyMax;
        if (owner.Field.IsCardEvolving(this))
            return CanEvolveType.Evolving;
        if (LimitBreakCount < GetEvolutionNeedLimitBreakingCount())
            return CanEvolveType.LimitBreakingCountNotCompleted;
        if (!HasEvolutionQuest(owner))
            return CanEvolveType.QuestNotCompleted;
        if (!IsEnoughEvolutionLevel)
            return CanEvolveType.LevelTooLow;
        if (!HasEvolutionMaterials(owner))
            return CanEvolveType.MaterialsMissing;
        return HasEvolutionResource(owner) ? CanEvolveType.Ok : CanEvolveType.ResourcesTooLow;
    }

    /// <summary>A card that only lacks what can be gathered may be looked at.</summary>
    public bool CanSelectEvolution(Player owner) =>
        CheckSelectEvolution(owner) is CanEvolveType.Ok or CanEvolveType.MaterialsMissing or CanEvolveType.ResourcesTooLow;

    /// <summary>Becomes the next stage at its first level. What was gathered beyond the old stage's levels carries over.</summary>
    public void Evolve()
    {
        var surplus = GetEvolutionSurplus();
        cardType = GetNextStage();
        (cardTypeId, Exp) = (cardType.Id, 0);
        ForgetCurves();
        needExpList = null;
        if (surplus > 0)
            AddExp(surplus, ResourceChangeReason.EVOLUTION_RESULT, "");
        EvolveObservers?.Invoke();
    }

    /// <summary>The card that <see cref="Evolve"/> would make of this one.</summary>
    public Card SimulateEvolution()
    {
        var card = new Card(-1, GetNextStage(), 0, LimitBreakCount, cardAbility.UnlockedCardAbilityIdList, -1);
        if (GetEvolutionSurplus() is > 0 and var surplus)
            card.AddExp(surplus, ResourceChangeReason.EVOLUTION_RESULT, "");
        return card;
    }

    /// <summary>What the other card gains by using this one up.</summary>
    public int GetCombinationExp(Card baseCard)
    {
        var ratio = Type.Symbol == baseCard.Type.Symbol ? SAME_SYMBOL_EXP_RATIO
            : Type.NameShort == baseCard.Type.NameShort ? SAME_CHARA_EXP_RATIO
            : Type.Branch == baseCard.Type.Branch ? SAME_BRANCH_EXP_RATIO
            : 1;
        return Type.CombineMaterialExp * ratio;
    }

    public int GetCombinationMilkCost() => Type.CombineCost;

    public int GetSellPrice() => Type.SellPrice;

    private CardType GetNextStage() => Type.NextCardType() ?? throw new InvalidOperationException($"{this} has no next stage");

    private int GetEvolutionSurplus() => Exp - GetNeedExpByLevel(Type.MaxLv);

    private int[] CreateNeedExpList()
    {
        var list = new int[CurrentMaxLevel];
        for (var level = 1; level < list.Length; level++)
        {
            // With 8 fraction bits: coefficient × (level + correction)².
            var x = 256 * level + Type.LevelCorrectionValue + 1 >> 1;
            var square = x * x + 256 >> 9;
            list[level] = list[level - 1] + (square * (Type.ExpCoefficient + 8 >> 4) + 256 >> 9);
        }
        return list;
    }
}
