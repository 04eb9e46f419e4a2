namespace Tovari;

/// <summary>One channel of timed changes to a stat.</summary>
public abstract class Raiser
{
    protected int raisedValue;

    /// <summary>The channel has shown its start and not yet its end.</summary>
    protected bool isDisplayed;

    private readonly List<RaiseValue> raiseValue = [];

    /// <summary>The source of a change, for those who show it.</summary>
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
        /// <summary>The channel, empty since its last update, went back to rest.</summary>
        RaiseEnd = 1,
        /// <summary>The first change since the channel rested, without a new value.</summary>
        RaiseEffect = 2,
        Change = 4,
        RaiseEffectAndChange = 8,
        /// <summary>The value changed because an entry was cancelled before its time.</summary>
        Invalid = 16,
    }

    /// <param name="flag">The effect starts; otherwise it ends.</param>
    /// <param name="deleteDelay">Seconds that the effect lasts.</param>
    public readonly record struct EffectParams(bool flag, Type type, float deleteDelay, object? executer, int targetOrder);

    public int Value => raisedValue;

    public FixedPoint FixedPointValue => FixedPoint.Create(raisedValue) / 100;

    public bool IsRaised => raiseValue.Count > 0;

    /// <summary>An update has nothing to do until the next raise.</summary>
    public bool IsIdle => raiseValue.Count == 0 && !isDisplayed;

    /// <summary>The entries in the order in which they were raised. Call <see cref="Recalculate"/> after a change.</summary>
    public List<RaiseValue> RaiseValuesList => raiseValue;

    /// <summary>The percentage, rounded up.</summary>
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

    /// <summary>The value and the end effects follow with the next update.</summary>
    public void Reset() => raiseValue.Clear();

    /// <summary>Takes the value from the entries.</summary>
    public abstract void Recalculate();

    /// <summary>Marks the channel as shown and tells what a raise did.</summary>
    protected ActionState Display(bool isChanged)
    {
        if (isDisplayed)
            return isChanged ? ActionState.Change : ActionState.None;
        isDisplayed = true;
        return isChanged ? ActionState.RaiseEffectAndChange : ActionState.RaiseEffect;
    }
}

/// <summary>One timed change of a stat.</summary>
/// <param name="Time">The frame at which it ends.</param>
/// <param name="CanInvalid">Those who take a unit's buffs take this one too.</param>
public readonly record struct RaiseValue(int Time, int Value, bool CanInvalid, object? Executer);

/// <summary>Adds its entries up.</summary>
public class AdditiveRaiser : Raiser
{
    public override ActionState Raise(int value, int time, Type type, bool canInvalid, object? executer)
    {
        RaiseValuesList.Add(new RaiseValue(time, value, canInvalid, executer));
        raisedValue += value;
        return Display(isChanged: true);
    }

    public override void Recalculate()
    {
        raisedValue = 0;
        foreach (var entry in RaiseValuesList)
            raisedValue += entry.Value;
    }
}

/// <summary>Counts only its largest entry. With <paramref name="forceOverride"/> a new entry replaces all others.</summary>
public class OnceEffectRaiser(bool forceOverride) : Raiser
{
    /// <summary>Who raised the entry that counts.</summary>
    public object? RaisedExecuter { get; private set; }

    public override ActionState Raise(int value, int time, Type type, bool canInvalid, object? executer)
    {
        if (forceOverride)
            RaiseValuesList.Clear();
        RaiseValuesList.Add(new RaiseValue(time, value, canInvalid, executer));

        var isChanged = forceOverride ? value != raisedValue : value > raisedValue;
        if (isChanged)
            (raisedValue, RaisedExecuter) = (value, executer);
        return Display(isChanged);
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
