namespace Tovari;

/// <summary>Timed changes of one kind, for example all additions to a stat.</summary>
public abstract class Raiser
{
    protected int raisedValue;

    /// <summary>Whether the start of an effect was reported, but not its end yet.</summary>
    protected bool isDisplayed;

    private readonly List<RaiseValue> raiseValue = [];

    /// <summary>The source of a change.</summary>
    public enum Type : byte
    {
        Spell,
        Ability,
        HQ,
        Skill,
        Assault,
    }

    [Flags]
    public enum ActionState : byte
    {
        None = 0,
        /// <summary>The effect has ended. Reported one update after the removal of the last entry.</summary>
        RaiseEnd = 1,
        /// <summary>An effect has started, but the value is the same.</summary>
        RaiseEffect = 2,
        Change = 4,
        RaiseEffectAndChange = 8,
        /// <summary>An entry was cancelled before its end.</summary>
        Invalid = 16,
    }

    /// <param name="flag">True when the effect starts, false when it ends.</param>
    /// <param name="deleteDelay">Duration of the effect in seconds.</param>
    public readonly record struct EffectParams(bool flag, Type type, float deleteDelay, object? executer, int targetOrder);

    public int Value => raisedValue;

    public FixedPoint FixedPointValue => FixedPoint.Create(raisedValue) / 100;

    public bool IsRaised => raiseValue.Count > 0;

    /// <summary>Whether <see cref="LogicUpdate"/> has nothing to do until the next <see cref="Raise"/>.</summary>
    public bool IsIdle => raiseValue.Count == 0 && !isDisplayed;

    /// <summary>The changes that haven't ended. Call <see cref="Recalculate"/> after changing the list.</summary>
    public List<RaiseValue> RaiseValuesList => raiseValue;

    /// <summary>Returns the given percentage of the base value, rounded up.</summary>
    public static int GetValueByPercentage(int baseValue, int percentage) =>
        ((FixedPoint)((baseValue * percentage << FixedPoint.FP) / 100)).ToIntCeil();

    public int GetValueByPercentage(int baseValue) => GetValueByPercentage(baseValue, raisedValue);

    /// <param name="time">The frame at which the entry ends.</param>
    public abstract ActionState Raise(int value, int time, Type type, bool canInvalid, object? executer);

    /// <summary>Removes the entries that ended and, with <paramref name="isInvalid"/>, those that can be cancelled.</summary>
    public ActionState LogicUpdate(int gameTime, bool isInvalid)
    {
        if (raiseValue.Count == 0)
        {
            if (!isDisplayed)
                return ActionState.None;
            isDisplayed = false;
            Recalculate();
            return ActionState.RaiseEnd;
        }

        var (isRemoved, isCancelled) = (false, false);
        for (var i = raiseValue.Count - 1; i >= 0; i--)
        {
            var entry = raiseValue[i];
            var isOver = gameTime >= entry.Time;
            if (!isOver && !(isInvalid && entry.CanInvalid))
                continue;
            raiseValue.RemoveAt(i);
            isRemoved = true;
            isCancelled |= !isOver;
        }
        if (!isRemoved)
            return ActionState.None;
        Recalculate();
        return isCancelled ? ActionState.Invalid : ActionState.Change;
    }

    /// <summary>Removes all entries. The next update recalculates the value and reports the end of the effect.</summary>
    public void Reset() => raiseValue.Clear();

    /// <summary>Calculates the value from the entries.</summary>
    public abstract void Recalculate();

    /// <summary>Returns what <see cref="Raise"/> must report: whether the value has changed, and whether an effect has started.</summary>
    protected ActionState MarkDisplayedAndGetState(bool isChanged)
    {
        if (isDisplayed)
            return isChanged ? ActionState.Change : ActionState.None;
        isDisplayed = true;
        return isChanged ? ActionState.RaiseEffectAndChange : ActionState.RaiseEffect;
    }
}

/// <summary>One timed change of a stat.</summary>
/// <param name="Time">The frame at which it ends.</param>
/// <param name="CanInvalid">Whether the change ends early when the unit's buffs are cancelled.</param>
public readonly record struct RaiseValue(int Time, int Value, bool CanInvalid, object? Executer);

/// <summary>A raiser whose value is the sum of all entries.</summary>
public class AdditiveRaiser : Raiser
{
    public override ActionState Raise(int value, int time, Type type, bool canInvalid, object? executer)
    {
        RaiseValuesList.Add(new RaiseValue(time, value, canInvalid, executer));
        raisedValue += value;
        return MarkDisplayedAndGetState(isChanged: true);
    }

    public override void Recalculate()
    {
        raisedValue = 0;
        foreach (var entry in RaiseValuesList)
            raisedValue += entry.Value;
    }
}

/// <summary>A raiser whose value is that of the largest entry. With <paramref name="forceOverride"/>, a new entry replaces all others.</summary>
public class OnceEffectRaiser(bool forceOverride) : Raiser
{
    /// <summary>The <c>executer</c> of the entry that set the current value.</summary>
    public object? RaisedExecuter { get; private set; }

    public override ActionState Raise(int value, int time, Type type, bool canInvalid, object? executer)
    {
        if (forceOverride)
            RaiseValuesList.Clear();
        RaiseValuesList.Add(new RaiseValue(time, value, canInvalid, executer));

        var isChanged = forceOverride ? value != raisedValue : value > raisedValue;
        if (isChanged)
            (raisedValue, RaisedExecuter) = (value, executer);
        return MarkDisplayedAndGetState(isChanged);
    }

    public override void Recalculate()
    {
        (raisedValue, RaisedExecuter) = (0, null);
        foreach (var entry in RaiseValuesList)
        {
            if (entry.Value > raisedValue)
                (raisedValue, RaisedExecuter) = (entry.Value, entry.Executer);
        }
    }
}
