/*
 * Tracks how many copies of one spell a player has and whether it is evolving, and checks what an
 * evolution needs. Casting, counting and evolving are separate calls: Use leaves the count alone,
 * and Evolve neither checks the requirements that CanSelectEvolution reports nor deducts them. The
 * type is stored as an id and resolved through the master data when first needed. A small record
 * for analytics notes whether a spell in the bar was used.
 */
namespace Tovari;

/// <summary>The player's stock of one spell.</summary>
[WireType]
public class Spell : IBattleElement
{
    private int spellTypeId;
    private int num;
    private bool isExecuteEvolution;

    /// <summary>
    /// Cache for the type that belongs to spellTypeId. It isn't serialized, so it is null after
    /// loading until SpellType looks it up; code that changes one of the two must change the other.
    /// </summary>
    [NonSerialized]
    private SpellType? spellType;

    public Spell()
    {
    }

    public Spell(SpellType type) => (spellType, spellTypeId) = (type, type.Id);

    public event Action? OnChangedNumObserver;

    public SpellType SpellType => spellType ??= Master<SpellType>.Get(spellTypeId)!;

    public SpellLogicType SpellLogicType => SpellType.SpellLogicType;

    public int Num => num;

    /// <summary>Whether an evolution to the next stage is in progress.</summary>
    public bool IsExecuteEvolution
    {
        get => isExecuteEvolution;
        set => isExecuteEvolution = value;
    }

    public virtual bool IsEnabledBattle => num > 0;

    public bool IsFinalEvolution => SpellType.IsFinalEvolution;

    public TimeSpan EvolutionTime => SpellType.EvolutionTime;

    /// <summary>Casts the spell without changing the stock.</summary>
    public BattleSpell Use(Field targetField, VectorFixedPoint2 position)
    {
        // The constructor settles the position, and Execute starts the effect and schedules its
        // updates, so the caller receives a spell that is already started.
        var cast = new BattleSpell(targetField, this, position);
        cast.Execute();
        return cast;
    }

    public void AddNum() => ChangeNum(1);

    public void SubtractNum() => ChangeNum(-1);

    /// <summary>Turns the whole stock into the next stage of the spell.</summary>
    public void Evolve()
    {
        // Must run before the next line, which takes the new id from it. A next stage has to
        // exist, because null would make that line throw. The count stays: a stock of 3 becomes 3
        // of the next stage.
        spellType = SpellType.NextEvolutionType!;
        (spellTypeId, isExecuteEvolution) = (spellType.Id, false);
    }

    public Pair<ResourceType, int> GetEvolutionResource() => SpellType.GetEvolutionResource();

    public Dictionary<CardType, int> GetEvolutionMaterialCardTypes() =>
        SpellType.EvolutionMaterials.ToDictionary(static material => Master<CardType>.Get(material.Key)!, static material => material.Value);

    /// <summary>
    /// Owning more than required also passes, and a spell without materials passes because All is
    /// true for an empty dictionary.
    /// </summary>
    public bool HasEvolutionMaterials(Player player) =>
        GetEvolutionMaterialCardTypes().All(material => player.GetCardsBy(material.Key).Count >= material.Value);

    public bool HasEvolutionResource(Player player)
    {
        var (type, amount) = GetEvolutionResource();
        return player.Resources.GetResourceAmountByType(type) >= amount;
    }

    /// <summary>Returns whether the spell can evolve, or the first reason why it can't.</summary>
    public CanEvolveType CanSelectEvolution(Player owner)
    {
        // The order decides which reason is reported: if both materials and resources are short,
        // the result is MaterialsMissing.
        if (IsFinalEvolution)
            return CanEvolveType.AlreadyMax;
        if (isExecuteEvolution)
            return CanEvolveType.Evolving;
        if (!HasEvolutionMaterials(owner))
            return CanEvolveType.MaterialsMissing;
        return HasEvolutionResource(owner) ? CanEvolveType.Ok : CanEvolveType.ResourcesTooLow;
    }

    public override string ToString() => "Spell:" + SpellLogicType;

    private void ChangeNum(int change)
    {
        // Changed before the observers run, since they get no argument and have to read the new
        // count from Num.
        num += change;
        OnChangedNumObserver?.Invoke();
    }
}

/// <summary>A spell in the bar of the battle screen, for analytics.</summary>
public class SpellDeckDataForKPI(SpellLogicType type, int deckPos)
{
    public int DeckPos { get; } = deckPos;

    public SpellLogicType Type { get; } = type;

    public bool IsUsed { get; private set; }

    public void MarkUsed() => IsUsed = true;
}
