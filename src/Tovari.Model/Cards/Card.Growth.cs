using Velmora;

namespace Tovari;

/// <summary>Whether a card or a spell can evolve; if not, the first obstacle that was found.</summary>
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

/// <summary>Experience, limit breaks and evolution of a card.</summary>
public partial class Card
{
    public const int MAX_COUNT_OF_LIMIT_BREAK = 4;
    public const int EXTENSION_LV_BY_LIMIT_BREAK = 5;

    // Factors for the experience that a card yields when it is used up for a similar one.
    private const int SAME_SYMBOL_EXP_RATIO = 10;
    private const int SAME_CHARA_EXP_RATIO = 3;
    private const int SAME_BRANCH_EXP_RATIO = 2;

    // Experience at which each level begins. Index 0 is level 1.
    private int[]? needExpList;

    public event Action? EvolveObservers;

    /// <summary>Total experience at the current evolution stage, from which the level is calculated.</summary>
    public int Exp { get; private set; }

    public int Level => CalculateLevel(Exp);

    public int LimitBreakCount { get; private set; }

    public int CurrentMaxLevel => GetMaxLevelByLimitBreakCount(LimitBreakCount);

    public bool IsMaxLevel => Level >= CurrentMaxLevel;

    public bool IsMaxLimitBreak => LimitBreakCount >= MAX_COUNT_OF_LIMIT_BREAK;

    /// <summary>Whether the card supports limit breaks at all.</summary>
    public bool IsEnableLimitBreak => GetLimitBreakMaterialCount() > 0;

    public bool IsFinalEvolution => Type.IsFinalEvolution();

    public int NeedLevelForEvolution => GetMaxLevelByLimitBreakCount(GetEvolutionNeedLimitBreakingCount());

    public bool IsEnoughEvolutionLevel => Level >= NeedLevelForEvolution;

    public TimeSpan EvolutionTime => new(Type.EvolutionTime);

    public int GetMaxLevelByLimitBreakCount(int count) => Type.MaxLv + EXTENSION_LV_BY_LIMIT_BREAK * count;

    public int CalculateLevel(int exp)
    {
        // A new card has level 1 even if the next levels need no experience.
        if (exp == 0)
            return 1;
        var index = Array.BinarySearch(GetNeedExpList(), exp);
        return index >= 0 ? index + 1 : ~index;
    }

    /// <summary>Returns the experience at which a level begins. The level is clamped to the range from 1 to <see cref="CurrentMaxLevel"/>.</summary>
    public int GetNeedExpByLevel(int level) => GetNeedExpList()[Math.Clamp(level, 1, CurrentMaxLevel) - 1];

    public int[] GetNeedExpList() => needExpList ??= CreateNeedExpList();

    /// <summary>Returns the level that the card would have with additional experience.</summary>
    public int GetNextLevel(int addExp) => CalculateLevel(Exp + addExp);

    /// <summary>Returns the total experience at which the next level begins, not the missing part.</summary>
    public int GetNextLevelExp() => GetNextLevelExp(Level);

    public int GetNextLevelExp(int level) => GetNeedExpByLevel(level + 1);

    /// <summary>Returns the progress within the current level, from 0 to 1. Only valid below the highest level.</summary>
    public float GetExpRate()
    {
        var start = GetNeedExpByLevel(Level);
        return (float)(Exp - start) / (GetNextLevelExp() - start);
    }

    /// <summary>Adds experience, at most up to the beginning of the highest level.</summary>
    public void AddExp(int addExp, ResourceChangeReason reason, string comm = "") =>
        Exp = (int)Math.Min((long)Exp + addExp, GetNeedExpByLevel(CurrentMaxLevel));

    /// <summary>Sets the experience without limiting it to the highest level.</summary>
    public void SetExpForce(int exp) => Exp = exp;

    /// <summary>Returns how many cards with the same symbol one limit break needs.</summary>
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

    /// <summary>Raises the maximum level. The caller removes the materials.</summary>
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

    /// <summary>Returns whether the quest that the evolution requires, if any, is completed and its reward collected.</summary>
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

    /// <summary>Returns whether the card can be selected for evolution. Materials and resources may still be missing.</summary>
    public bool CanSelectEvolution(Player owner) =>
        CheckSelectEvolution(owner) is CanEvolveType.Ok or CanEvolveType.MaterialsMissing or CanEvolveType.ResourcesTooLow;

    /// <summary>
    /// Turns the card into its next evolution stage. Its experience is reset, except the part beyond the maximum level without limit breaks.
    /// </summary>
    public void Evolve()
    {
        var surplus = GetEvolutionSurplusExp();
        cardType = GetNextEvolutionStage();
        (cardTypeId, Exp) = (cardType.Id, 0);
        ClearCachedValues();
        needExpList = null;
        if (surplus > 0)
            AddExp(surplus, ResourceChangeReason.EVOLUTION_RESULT);
        EvolveObservers?.Invoke();
    }

    /// <summary>Returns a temporary card with the values that this card would have after <see cref="Evolve"/>.</summary>
    public Card SimulateEvolution()
    {
        var card = new Card(-1, GetNextEvolutionStage(), 0, LimitBreakCount, cardAbility.UnlockedCardAbilityIdList, -1);
        if (GetEvolutionSurplusExp() is > 0 and var surplus)
            card.AddExp(surplus, ResourceChangeReason.EVOLUTION_RESULT);
        return card;
    }

    /// <summary>Returns the experience that <paramref name="baseCard"/> gains when this card is used up for it.</summary>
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

    private CardType GetNextEvolutionStage() => Type.NextCardType()
        ?? throw new InvalidOperationException($"{this} is at its last evolution stage. Check IsFinalEvolution first.");

    /// <summary>Returns the experience beyond the maximum level without limit breaks; 0 or negative for none.</summary>
    private int GetEvolutionSurplusExp() => Exp - GetNeedExpByLevel(Type.MaxLv);

    private int[] CreateNeedExpList()
    {
        var list = new int[CurrentMaxLevel];
        for (var level = 1; level < list.Length; level++)
        {
            // The next level takes coefficient × (level + correction)² experience. Both constants are fixed-point numbers with 8 fraction bits.
            var x = 256 * level + Type.LevelCorrectionValue + 1 >> 1;
            var square = x * x + 256 >> 9;
            list[level] = list[level - 1] + (square * (Type.ExpCoefficient + 8 >> 4) + 256 >> 9);
        }
        return list;
    }
}
