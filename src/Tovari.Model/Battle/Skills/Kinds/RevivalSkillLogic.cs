namespace Tovari;

/// <summary>Replaces a part of the fallen units with units of another card, which appear behind the surviving ones.</summary>
public class RevivalSkillLogic : SkillLogic
{
    private const long DUMMY_CARD_ID_OFFSET = 0x3FFFFFFFFFFFFFFF;
    private const int LIMIT_BREAK_COUNT = 4;
    private const int FORCE_MOVE_FRAME = 10;
    private const int CELLS_BEHIND_SURVIVOR = 5;

    // Distance from the surviving unit to the end of the new units' run, in cells. Far enough to lie outside the map.
    private const int GOAL_DISTANCE = 168;

    private readonly List<SummonParamaters> summonList = [];
    private readonly Dictionary<long, CountParamaters> countDictionary = [];
    private readonly HashSet<int> summonedLineNumbers = [];
    private readonly Card ownerCard;
    private readonly Card revivalCard;
    private readonly int revivalHp;

    public RevivalSkillLogic(SkillActivation activation) : base(activation)
    {
        ownerCard = ((SkillType.CardAbiritySkillLogicOwner)owner!).OwnerCard;
        var player = battlePlayer.AttackerPlayer;
        revivalCard = Card.CreateByLevel(player.Id, owner.Id + DUMMY_CARD_ID_OFFSET, Master<CardType>.Get(GetBaseIntValue(ID_Y)), GetValue(ID_X).ToInt(), LIMIT_BREAK_COUNT);
        revivalHp = Math.Max(1, MaxRevivalHp * CalcurateRevivalHpRate(skillType, Level).ToInt() / 100);
    }

    /// <summary>The new units that appear behind one surviving unit.</summary>
    private record SummonParamaters(
        Card Card, VectorFixedPoint2 MoveDirection, VectorFixedPoint2 GoalPosition, PriorityQueue<int, Pair<VectorFixedPoint2[], int>> SummonQueue);

    /// <summary>How many new units each surviving unit of a card gets.</summary>
    private class CountParamaters
    {
        public int DivisionCount;

        /// <summary>Number of surviving units that still get one more.</summary>
        public int RemainCount;
    }

    public override int EffectFrame => 0;

    protected override FieldElementStatusType StatusChangeType => FieldElementStatusType.NONE;

    private int MaxRevivalHp => revivalCard.Hp(battlePlayer.AttackerPlayer, battlePlayer.Team);

    /// <summary>Returns the hit points of the new units in percent, from 1 to 100.</summary>
    public static FixedPoint CalcurateRevivalHpRate(SkillType type, int level) => type.GetValue(ID_Z, level).Clamp(FixedPoint.ONE, FixedPoint.HUNDRED);

    protected override void ExecuteForUnit(Unit target)
    {
        // Units revived by an earlier use count as units of the owner's card. Compares ids, because each use creates a new card object for its units.
        var card = target.Card.Id == revivalCard.Id ? ownerCard : target.OwnerCard;
        if (!countDictionary.TryGetValue(card.Id, out var counts))
            countDictionary[card.Id] = counts = CountUnitsToRevive(card, target.MaxHp);
        var count = counts.DivisionCount;
        if (counts.RemainCount > 0)
        {
            counts.RemainCount--;
            count++;
        }
        if (count == 0)
            return;

        var direction = target.GetDirectionVector();
        var speed = revivalCard.Velocity(battlePlayer.AttackerPlayer, battlePlayer.Team);
        var queue = new PriorityQueue<int, Pair<VectorFixedPoint2[], int>>(count);
        FormationHelper.GetTriangleFormationFixedPositionsDelayed(field, target.Position - direction * CELLS_BEHIND_SURVIVOR, direction * speed >> FixedPoint.FP,
            queue, battlePlayer.Scheduler.GameTime + 1, count, FormationAdjustType.OnMap, true, speed);
        summonList.Add(new SummonParamaters(card, direction, target.Position + direction * GOAL_DISTANCE, queue));
    }

    protected override void ExecuteInternal()
    {
        if (summonList.Count == 0)
            return;
        battlePlayer.Scheduler.AddTask(1, ProcessSummonList);
        // The battle must not end before all new units have appeared.
        battlePlayer.BattleContinueStatus.SummonScheduleCount++;
    }

    /// <summary>Calculates how many new units each surviving unit of the card gets, and reports the card's future hit points to its gauge.</summary>
    private CountParamaters CountUnitsToRevive(Card card, int maxHp)
    {
        var aliveCount = Math.Max(1, field.Units[BattleSide.Attacker].GetCountBy(card));
        var deadCount = card.Type.UnitTotalCount - aliveCount;
        var revivedCount = Math.Max(0, (GetValue(ID_A) * deadCount).Ceil().ToInt());
        field.RefreshCardHpObservers.Execute(card, new Pair3<int, int, int>(aliveCount * maxHp, revivedCount * revivalHp, revivedCount * MaxRevivalHp));
        return new CountParamaters { DivisionCount = revivedCount / aliveCount, RemainCount = revivedCount % aliveCount };
    }

    private void ProcessSummonList()
    {
        var isDone = true;
        foreach (var summons in summonList)
        {
            while (summons.SummonQueue.Count > 0 && summons.SummonQueue.Peek().Key <= battlePlayer.Scheduler.GameTime)
                Summon(summons, summons.SummonQueue.Dequeue().Value);
            isDone &= summons.SummonQueue.Count == 0;
        }
        if (!isDone)
            return;
        field.SafeRemoveTask(ProcessSummonList);
        battlePlayer.BattleContinueStatus.SummonScheduleCount--;
    }

    private void Summon(SummonParamaters summons, Pair<VectorFixedPoint2[], int> positionsAndLine)
    {
        var unit = new Unit(field, revivalCard, BattleSide.Attacker, positionsAndLine.t1[0], true, false);
        ((BaseStraightMoveAlgorithm)unit.Algorithm).SetBaseMoveDirection(summons.MoveDirection, summons.GoalPosition, FORCE_MOVE_FRAME);
        battlePlayer.AssaultSkillLogic?.AddIgnoreUnit(unit);
        unit.CalculateDestination();
        if (summonedLineNumbers.Add(positionsAndLine.t2))
            field.RevivalSummonObservers.Execute(revivalCard.Type.Branch, positionsAndLine.t2);
        unit.SetRevival(summons.Card, revivalHp);
        field.PutUnit(unit, true);
        PlaySecondaryAppendEffect(unit, null, FieldElementStatusType.NONE, SkillEffectType.Append, false);
    }
}
