namespace Tovari;

/// <summary>
/// An integer stat with bounds, and its timed changes by skills, spells and abilities. The base value is changed in this order: by the bonuses of
/// <see cref="SetBerserk"/> and <see cref="SetAssaultAttackerBuff"/>, by the sums of additions and subtractions, by the largest increase and the
/// largest decrease in percent.
/// </summary>
public class RaisableValue : IManageableRaiser
{
    /// <summary>Extra fraction bits that reduce rounding errors when several percentages are applied.</summary>
    private const int PRECISION_BITS = 4;

    private readonly RaiserManager? manager = RaiserManager.Instance;

    private int baseValue;
    private int berserkValue;
    private int assaultAttackerValue;

    /// <summary>Replaces the calculated value; negative for none.</summary>
    private int fixedValue = -1;

    /// <summary>Whether <see cref="SetStaticValue"/> has ever stored a value. Stays true after the end of all such values.</summary>
    private bool hasStaticValues;

    /// <summary>Cache of <see cref="Value"/>, which units read several times per frame. Null after a change.</summary>
    private int? cachedValue;

    /// <summary>Raised with a true flag when increases or reductions begin, and with a false flag after the last increase has ended.</summary>
    public ActionWrapper<Raiser.EffectParams> BuffEffectObservers = new();

    /// <summary>Raised only after the last reduction has ended.</summary>
    public ActionWrapper<Raiser.EffectParams> DeBuffEffectObservers = new();

    /// <summary>The argument is true if buffs were cancelled.</summary>
    public ActionWrapper<bool> ChangeValueObservers = new();

    public RaisableValue(int baseValue, int valueMin = 0, int valueMax = int.MaxValue)
    {
        (this.baseValue, ValueMin, ValueMax) = (baseValue, valueMin, valueMax);
        manager?.Add(this);
    }

    public enum RaiseType : byte
    {
        Add,
        Sub,
        /// <summary>An increase in percent. Only the largest one counts.</summary>
        Mul,
        /// <summary>A decrease in percent. Only the largest one counts.</summary>
        Div,
    }

    public int BaseValue
    {
        get => baseValue;
        set
        {
            baseValue = value;
            NotifyChange(false);
        }
    }

    public int ValueMin
    {
        get;
        set => (field, cachedValue) = (value, null);
    }

    public int ValueMax
    {
        get;
        set => (field, cachedValue) = (value, null);
    }

    public Raiser AddRaiser { get; } = new AdditiveRaiser();

    public Raiser SubRaiser { get; } = new AdditiveRaiser();

    public Raiser MulRaiser { get; } = new OnceEffectRaiser(forceOverride: false);

    public Raiser DivRaiser { get; } = new OnceEffectRaiser(forceOverride: false);

    public bool IsIdle => AddRaiser.IsIdle && MulRaiser.IsIdle && SubRaiser.IsIdle && DivRaiser.IsIdle;

    public bool IsBerserk { get; private set; }

    public bool IsAssaultAttackerBuff { get; private set; }

    public bool IsBuffed => AddRaiser.Value > 0 || MulRaiser.Value > 0;

    public bool IsDebuffed => SubRaiser.Value > 0 || DivRaiser.Value > 0;

    public int Value => cachedValue ??= Calculate();

    /// <param name="time">Duration in frames.</param>
    public void Raise(RaiseType raiseType, int value, int time, Raiser.Type type, bool canInvalid, object? executer)
    {
        if (GetRaiser(raiseType) is not { } raiser)
            return;
        ResumeUpdates();
        var state = raiser.Raise(value, GetEndFrame(time), type, canInvalid, executer);
        cachedValue = null;
        if ((state & (Raiser.ActionState.Change | Raiser.ActionState.RaiseEffectAndChange)) != 0)
            ChangeValueObservers.Execute(false);
        if ((state & (Raiser.ActionState.RaiseEffect | Raiser.ActionState.RaiseEffectAndChange)) != 0)
            BuffEffectObservers.Execute(new(true, type, time * Scheduler.INVERSE_FIXED_FPS, executer, 0));
    }

    /// <summary>
    /// Replaces the base value for some time. Of several such values the highest counts, and after its end the next highest. Each is stored as an
    /// addition of the value and a subtraction of the next lower one or, for the lowest, of the base value.
    /// </summary>
    public void SetStaticValue(int val, int time, Raiser.Type type, bool canInvalid, object? executer)
    {
        var (additions, subtractions) = (AddRaiser.RaiseValuesList, SubRaiser.RaiseValuesList);
        if (!ArePaired(additions, subtractions))
            return;
        var end = GetEndFrame(time);
        if (additions.Exists(other => other.Value >= val && other.Time >= end))
            return;

        ResumeUpdates();
        additions.RemoveAll(other => other.Value <= val && other.Time <= end);
        AddRaiser.Raise(val, end, type, canInvalid, executer);
        UpdateStaticValueSubtractions();
        hasStaticValues = true;
    }

    /// <summary>Replaces the calculated value. A negative number ends the replacement.</summary>
    public void SetFixedValue(int value) => (fixedValue, cachedValue) = (value, null);

    public void SetBerserk(int value)
    {
        (berserkValue, IsBerserk) = (value, true);
        NotifyChange(false);
    }

    public void UnsetBerserk(bool isInvalid)
    {
        (berserkValue, IsBerserk) = (0, false);
        NotifyChange(isInvalid);
    }

    public void SetAssaultAttackerBuff(int value)
    {
        (assaultAttackerValue, IsAssaultAttackerBuff) = (value, true);
        NotifyChange(false);
    }

    public void UnsetAssaultAttackerBuff(bool isInvalid)
    {
        (assaultAttackerValue, IsAssaultAttackerBuff) = (0, false);
        NotifyChange(isInvalid);
    }

    public void LogicUpdate(int gameTime, bool isInvalid)
    {
        if (IsIdle)
            return;

        var buffs = AddRaiser.LogicUpdate(gameTime, isInvalid) | MulRaiser.LogicUpdate(gameTime, isInvalid);
        var debuffs = SubRaiser.LogicUpdate(gameTime, isInvalid) | DivRaiser.LogicUpdate(gameTime, isInvalid);
        var all = buffs | debuffs;
        if (all == Raiser.ActionState.None)
            return;
        cachedValue = null;
        if ((buffs & Raiser.ActionState.RaiseEnd) != 0 && !IsBuffed)
            BuffEffectObservers.Execute(default);
        if ((debuffs & Raiser.ActionState.RaiseEnd) != 0 && !IsDebuffed)
            DeBuffEffectObservers.Execute(default);

        if ((all & Raiser.ActionState.Invalid) != 0)
        {
            // Some of the static values may remain, and each subtraction depends on the next lower value.
            if (hasStaticValues && AddRaiser.RaiseValuesList.Count == SubRaiser.RaiseValuesList.Count)
                UpdateStaticValueSubtractions();
            ChangeValueObservers.Execute(true);
        }
        else if ((all & Raiser.ActionState.Change) != 0)
            ChangeValueObservers.Execute(false);
    }

    public void InvalidBuff() => LogicUpdate(RaiserManager.Instance?.GameTime ?? 0, true);

    /// <summary>Removes all timed changes. The bonuses of <see cref="SetBerserk"/> and <see cref="SetAssaultAttackerBuff"/> stay.</summary>
    public void Reset()
    {
        AddRaiser.Reset();
        SubRaiser.Reset();
        MulRaiser.Reset();
        DivRaiser.Reset();
        LogicUpdate(0, false);
    }

    public void Destroy() => RaiserManager.Instance?.Remove(this);

    public override string ToString() =>
        $"{Value}(BaseAbility[{baseValue}], AddBuff[{AddRaiser.Value}], MulBuff[{MulRaiser.Value}], SubDebuff[{SubRaiser.Value}], "
        + $"DivDebuff[{DivRaiser.Value}], ValueMax[{ValueMax}])";

    // There is no RaiserManager after the end of a battle. The frame doesn't matter then, because nothing ends the changes.
    private static int GetEndFrame(int time) => time + (RaiserManager.Instance?.GameTime ?? 0);

    private int Calculate()
    {
        if (fixedValue >= 0)
            return fixedValue;

        var value = baseValue << PRECISION_BITS;
        if (IsBerserk)
            value = MathUtils.SafeMultiplyAndDivide(value, berserkValue + 100, 100);
        if (IsAssaultAttackerBuff)
            value = MathUtils.SafeMultiplyAndDivide(value, assaultAttackerValue + 100, 100);
        value += AddRaiser.Value - SubRaiser.Value << PRECISION_BITS;
        var factor = (100 - DivRaiser.Value) * (MulRaiser.Value + 100);
        if (factor != 10000)
            value = MathUtils.SafeMultiplyAndDivide(value, factor, 10000);
        value >>= PRECISION_BITS;
        return value < ValueMin ? ValueMin : Math.Min(value, ValueMax);
    }

    private void NotifyChange(bool isInvalid)
    {
        cachedValue = null;
        ChangeValueObservers.Execute(isInvalid);
    }

    /// <summary>Makes the manager update an idle value again. Must be called before a change is added, while the value is still idle.</summary>
    private void ResumeUpdates()
    {
        if (IsIdle)
            manager?.ResumeUpdates(this);
    }

    /// <summary>
    /// Calculates the subtractions for <see cref="SetStaticValue"/> again. The lower of two static values always ends later, because
    /// <see cref="SetStaticValue"/> drops lower values that end first.
    /// </summary>
    private void UpdateStaticValueSubtractions()
    {
        var additions = AddRaiser.RaiseValuesList;
        additions.Sort(static (a, b) => a.Time.CompareTo(b.Time));
        SubRaiser.RaiseValuesList.Clear();
        for (var i = 0; i < additions.Count; i++)
        {
            var nextLowerValue = i + 1 < additions.Count ? additions[i + 1].Value : baseValue;
            SubRaiser.Raise(nextLowerValue, additions[i].Time, default, additions[i].CanInvalid, additions[i].Executer);
        }
        AddRaiser.Recalculate();
        SubRaiser.Recalculate();
        cachedValue = null;
    }

    private static bool ArePaired(List<RaiseValue> additions, List<RaiseValue> subtractions)
    {
        if (additions.Count != subtractions.Count)
        {
            LogService.LogWarning(
                $"Expected lined up pairs at RaisableValue.SetStaticValue, but counts {additions.Count},{subtractions.Count}");
            return false;
        }
        for (var i = 0; i < additions.Count; i++)
        {
            if (additions[i].Time == subtractions[i].Time)
                continue;
            LogService.LogWarning(
                $"Expected lined up pairs at RaisableValue.SetStaticValue, but times {additions[i].Time},{subtractions[i].Time}");
            return false;
        }
        return true;
    }

    private Raiser? GetRaiser(RaiseType raiseType) => raiseType switch
    {
        RaiseType.Add => AddRaiser,
        RaiseType.Sub => SubRaiser,
        RaiseType.Mul => MulRaiser,
        RaiseType.Div => DivRaiser,
        _ => null,
    };
}
