namespace Tovari;

/// <summary>What one side of an evolution shows.</summary>
public abstract class EvolutionBaseInfo
{
    /// <summary>The earlier side; null for that itself.</summary>
    public EvolutionBaseInfo? BaseInfo { get; init; }
}

public class EvolutionCardInfo(Card card) : EvolutionBaseInfo
{
    public CardType CardType { get; } = card.Type;

    public int Level { get; } = card.Level;

    public int MaxLevel { get; } = card.CurrentMaxLevel;

    public int Hp { get; } = card.Hp(Player.Instance!, null);

    /// <summary>What it will have at its highest level.</summary>
    public int GrownHp { get; } = card.Hp(Player.Instance!, null, card.CurrentMaxLevel);

    public string GrownAbility { get; } = UIUtils.ToAbilityValueString(card.Type, card.CurrentMaxLevel, Player.Instance);

    public int EvolutionLevel { get; } = card.Type.EvolutionLevel();

    /// <summary>What it costs a team.</summary>
    public int InitialMana { get; } = card.Size(Player.Instance!, null);

    public int UnitCount { get; } = card.Type.UnitTotalCount;
}

public class EvolutionSpellInfo(SpellType spellType) : EvolutionBaseInfo
{
    public SpellType SpellType { get; } = spellType;
}
