namespace Tovari;

/// <summary>The attacker's mana, and the units that it brings. Each card of the team can be summoned once.</summary>
public partial class BattlePlayer
{
    private const int SUMMON_COUNT_DEFAULT = 1;

    /// <summary>Summons left, those already spent on placeholders taken off.</summary>
    private readonly Dictionary<long, int> temporarySummonCounters = [];

    private FixedPoint mana;
    private FixedPoint maxMana;

    public event Action? ManaChangeObservers;

    /// <summary>The player placed or took back a card.</summary>
    public event Action<Card>? SummonCountChangeObservers;

    /// <summary>The units of a card entered the field.</summary>
    public event Action<Card>? SummonUnitsObservers;

    public int Mana => mana.ToInt();

    public int MaxMana => maxMana.ToInt();

    /// <summary>Summons left by card id.</summary>
    public Dictionary<long, int> SummonCounters { get; } = [];

    /// <summary>Placeholders placed so far.</summary>
    public int TotalSummonedCount { get; private set; }

    public bool UseMana(int n)
    {
        if (mana < n)
            return false;
        mana -= n;
        ManaChangeObservers?.Invoke();
        return true;
    }

    public void AddMana(int n)
    {
        if (mana < maxMana)
            mana = MathUtils.Min(mana + n, maxMana);
        ManaChangeObservers?.Invoke();
    }

    public bool CanSummon(Card card) => temporarySummonCounters[card.Id] > 0;

    public void AddDummySummonCount(Card card, int addValue)
    {
        temporarySummonCounters[card.Id] = temporarySummonCounters.GetValueOrDefault(card.Id) + addValue;
        SummonCountChangeObservers?.Invoke(card);
    }

    /// <summary>What was spent on placeholders is spent for good.</summary>
    public void ApplySummonCount(Card card)
    {
        if (temporarySummonCounters.TryGetValue(card.Id, out var count))
            SummonCounters[card.Id] = count;
    }

    public void AddTotalSummonedCount(int value) => TotalSummonedCount += value;

    /// <summary>Summons left of cards that keep the battle going.</summary>
    public int GetRemainingBattleContinuableSummonCount()
    {
        var count = 0;
        foreach (var card in Team.CardList)
        {
            if (card.Type.IsBattleContinueElement)
                count += SummonCounters[card.Id];
        }
        return count;
    }

    /// <summary>Puts a card's units on the field. Null when the card has none left.</summary>
    /// <param name="isSummonedDummy">They were placed before the assault, and counted then.</param>
    public List<Unit>? SummonUnits(VectorFixedPoint2 basePos, VectorFixedPoint2 targetPos, Card card, bool isSummonedDummy)
    {
        if (!isSummonedDummy)
        {
            if (!CanSummon(card))
                return null;
            AddDummySummonCount(card, -1);
        }
        ApplySummonCount(card);

        var direction = (targetPos - basePos).Normalized;
        var units = new List<Unit>();
        foreach (var position in GetFormation(card, basePos, targetPos))
        {
            var unit = Field.CreateUnit(position, card, BattleSide.Attacker, card.IsAssault, false);
            if (card.IsAssault && unit.Algorithm is BaseStraightMoveAlgorithm straight)
                straight.SetBaseMoveDirection(direction, targetPos, 0);
            unit.DamagedObservers += OnDamage;
            units.Add(unit);
        }
        summonedCards.Enqueue(card);
        return units;
    }

    /// <summary>Placeholders for the units of a card, before the assault. Null when the card has none left.</summary>
    public List<DummyUnit>? SummonDummyUnits(VectorFixedPoint2 basePos, Card card, DummyUnit? parentUnit)
    {
        if (!CanSummon(card))
            return null;
        AddDummySummonCount(card, -1);
        TotalSummonedCount++;

        var probe = new DummyUnit(Field, card, BattleSide.Attacker, basePos, parentUnit);
        var targetPos = probe.TargetPos;
        probe.Destroy();
        return [.. GetFormation(card, basePos, targetPos).Select(position =>
            new DummyUnit(Field, card, BattleSide.Attacker, position, parentUnit))];
    }

    private void InitializeMana()
    {
        maxMana = FixedPoint.Create(AttackerPlayer.GetMaxMana());
        mana = MathUtils.Min(FixedPoint.Create(AttackerPlayer.GetBattleResource().Amount), maxMana);
    }

    private void InitializeSummonCounter()
    {
        foreach (var card in Team.CardList)
        {
            SummonCounters.Add(card.Id, SUMMON_COUNT_DEFAULT);
            temporarySummonCounters.Add(card.Id, SUMMON_COUNT_DEFAULT);
        }
    }

    private VectorFixedPoint2[] GetFormation(Card card, VectorFixedPoint2 basePos, VectorFixedPoint2 targetPos) =>
        FormationHelper.GetFormationFixedPositions(card.Type, Field, basePos, targetPos,
            AttackerPlayer.TutorialData.IsNotOver ? FormationAdjustType.Walkable : FormationAdjustType.Placeable);
}
