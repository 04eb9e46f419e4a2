namespace Tovari;

/// <summary>The effect of a spell on units and map elements around its position.</summary>
public abstract class SpellLogic
{
    protected readonly BattleSpell battleSpell;

    /// <summary>The attacker's units in the area. Not used by spells that affect the defender.</summary>
    protected readonly RangeUnitsCache playerRangeUnitsCache;

    private int count;

    protected SpellLogic(BattleSpell battleSpell)
    {
        this.battleSpell = battleSpell;
        count = SpellType.ProcessCount;
        playerRangeUnitsCache = new RangeUnitsCache(battleSpell.RangeCondition, BattleSide.Defence, [.. GetTargetUnits()]);
        Field.UnitMoveObservers += playerRangeUnitsCache.OnMoveUnit;
    }

    public bool IsProcessEnd { get; private set; }

    /// <summary>The side that the spell affects.</summary>
    protected virtual BattleSide TargetBattleSide => BattleSide.Attacker;

    protected Field Field => battleSpell.Field;

    protected SpellType SpellType => battleSpell.SpellType;

    public void StartSpell()
    {
        IsProcessEnd = false;
        StartSpellInternal();
        LogicUpdate();
    }

    /// <summary>Called at regular intervals. The last call only ends the spell.</summary>
    public void ProcessLogic()
    {
        if (IsProcessEnd)
            return;
        if (--count >= 1)
            LogicUpdate();
        else
            Destroy();
    }

    public void Destroy()
    {
        if (IsProcessEnd)
            return;
        IsProcessEnd = true;
        OnDestroy();
    }

    protected virtual void StartSpellInternal()
    {
    }

    /// <summary>Called when the spell is cast, and then at regular intervals.</summary>
    protected virtual void LogicUpdate()
    {
    }

    protected virtual void OnDestroy() => Field.UnitMoveObservers -= playerRangeUnitsCache.OnMoveUnit;

    protected IEnumerable<Unit> GetTargetUnits() => Field.Units[TargetBattleSide].GetInRange(battleSpell.RangeCondition);

    /// <summary>Returns the map elements of the affected side in the area. The only map element of the attacker is his headquarters.</summary>
    protected IEnumerable<MapElement> GetTargetMapElements() => Field.GetMapElementsInRange<MapElement>(battleSpell.RangeCondition)
        .Where(element => element.MapType == MapType.HQ == (TargetBattleSide == BattleSide.Attacker));
}

public class HealSpellLogic(BattleSpell battleSpell) : SpellLogic(battleSpell)
{
    protected override void LogicUpdate()
    {
        foreach (var unit in playerRangeUnitsCache.Units)
            unit.Heal(null, SpellType.Value, false);
    }
}

/// <summary>
/// Temporarily raises the attack and the speed of the attacker's units in the area. Doesn't raise a value that is already high enough.
/// </summary>
public class RageSpellLogic(BattleSpell battleSpell) : SpellLogic(battleSpell)
{
    protected override void LogicUpdate()
    {
        foreach (var unit in playerRangeUnitsCache.Units)
        {
            var isWeak = unit.AbilityValue.Value < Raiser.GetValueByPercentage(unit.AbilityValue.BaseValue, 100 + SpellType.Value);
            var isSlow = unit.VelocityValue.Value < SpellType.SubValue;
            if (isWeak)
                Raise(unit.AbilityValue, SpellType.Value);
            if (!isSlow)
                continue;
            Raise(unit.VelocityValue, SpellType.SubValue);
            // An increase by 0 doesn't change the attack, but can notify the handlers of BuffEffectObservers.
            if (!isWeak)
                Raise(unit.AbilityValue, 0);
        }
    }

    private void Raise(RaisableValue value, int percentage) =>
        value.Raise(RaisableValue.RaiseType.Mul, percentage, SpellType.ProcessTimeSpan, Raiser.Type.Spell, false, null);
}

/// <summary>Stops the defender's units and defence buildings in the area.</summary>
public class FreezeSpellLogic(BattleSpell battleSpell) : SpellLogic(battleSpell)
{
    private readonly List<FieldElement> targetElements = [];

    protected override BattleSide TargetBattleSide => BattleSide.Defence;

    protected override void StartSpellInternal()
    {
        targetElements.AddRange(GetTargetUnits());
        targetElements.AddRange(GetTargetMapElements().OfType<DefenceBuilding>());
        foreach (var element in targetElements)
            element.Stop(true, -1);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        foreach (var element in targetElements)
        {
            if (element.IsAlive)
                element.UnStop();
        }
    }
}
