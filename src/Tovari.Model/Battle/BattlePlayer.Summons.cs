namespace Tovari;

/// <summary>The attacker's mana, and the summoning of his units. Each card of the team can be summoned once.</summary>
public partial class BattlePlayer
{
    private const int SUMMON_COUNT_DEFAULT = 1;

    /// <summary>Remaining summons by card id. Reduced when the player places a card, even before its units enter the field.</summary>
    private readonly Dictionary<long, int> temporarySummonCounters = [];

    private FixedPoint mana;
    private FixedPoint maxMana;

    public event Action? ManaChangeObservers;

    /// <summary>Raised when the player has placed a card or taken it back.</summary>
    public event Action<Card>? SummonCountChangeObservers;

    /// <summary>Raised when the units of a card have entered the field.</summary>
    public event Action<Card>? SummonUnitsObservers;

    public int Mana => mana.ToInt();

    public int MaxMana => maxMana.ToInt();

    /// <summary>Remaining summons by card id. Reduced when the units of a card enter the field.</summary>
    public Dictionary<long, int> SummonCounters { get; } = [];

    /// <summary>Number of cards whose units have been placed as placeholders.</summary>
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

    /// <summary>Changes how often the card can still be placed.</summary>
    public void AddDummySummonCount(Card card, int addValue)
    {
        temporarySummonCounters[card.Id] = temporarySummonCounters.GetValueOrDefault(card.Id) + addValue;
        SummonCountChangeObservers?.Invoke(card);
    }

    /// <summary>Copies the card's remaining summons to <see cref="SummonCounters"/>, because its units are entering the field.</summary>
    public void ApplySummonCount(Card card)
    {
        if (temporarySummonCounters.TryGetValue(card.Id, out var count))
            SummonCounters[card.Id] = count;
    }

    public void AddTotalSummonedCount(int value) => TotalSummonedCount += value;

    /// <summary>Returns the number of summons left for cards whose units keep the battle going.</summary>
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

    /// <summary>Puts a card's units on the field.</summary>
    /// <param name="isSummonedDummy">
    /// Whether the units were already placed, and counted, as placeholders. Otherwise, the method returns null if the card has no summon left.
    /// </param>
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
        foreach (var position in GetFormationPositions(card, basePos, targetPos))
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

    /// <summary>Places placeholders for a card's units. Returns null if the card has no summon left.</summary>
    public List<DummyUnit>? SummonDummyUnits(VectorFixedPoint2 basePos, Card card, DummyUnit? parentUnit)
    {
        if (!CanSummon(card))
            return null;
        AddDummySummonCount(card, -1);
        TotalSummonedCount++;

        var probe = new DummyUnit(Field, card, BattleSide.Attacker, basePos, parentUnit);
        var targetPos = probe.TargetPos;
        probe.Destroy();
        return [.. GetFormationPositions(card, basePos, targetPos).Select(position =>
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

    // The tutorial limits the area for placing a card, but the card's formation may extend beyond it.
    private VectorFixedPoint2[] GetFormationPositions(Card card, VectorFixedPoint2 basePos, VectorFixedPoint2 targetPos) =>
        FormationHelper.GetFormationFixedPositions(card.Type, Field, basePos, targetPos,
            AttackerPlayer.TutorialData.IsNotOver ? FormationAdjustType.Walkable : FormationAdjustType.Placeable);
}
