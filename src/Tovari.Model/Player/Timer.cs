namespace Tovari;

/// <summary>Converts elapsed time to units, such as pieces of gold from a mine. A boost shortens the time per unit for a while.</summary>
public class Timer
{
    private const int MILLISECONDS_PER_SECOND = 1000;

    private DateTime lastAddedDate = TimeService.CommandTime;
    private DateTime boostStartTime;
    private TimeSpan boostSpan;
    private TimeSpan boostedUnitSpan;

    public Timer(FixedPoint secondsPerUnit) => SetUnitSpan(secondsPerUnit);

    public Timer(TimedResourceData data) : this(FixedPoint.CreateFromRaw(data.SecondsPerUnit))
    {
        lastAddedDate = DateTime.FromBinary(data.LastAddedDate);
        if (!data.IsBoosted)
            return;
        IsBoosted = true;
        boostStartTime = DateTime.FromBinary(data.BoostStartTime);
        (boostSpan, boostedUnitSpan) = (new TimeSpan(data.BoostSpan), new TimeSpan(data.BoostedUnitSpan));
    }

    public FixedPoint SecondsPerUnit { get; private set; }

    public TimeSpan UnitSpan { get; private set; }

    /// <summary>Whether a boost is running. Only <see cref="ExtractCharge"/> detects its end.</summary>
    public bool IsBoosted { get; private set; }

    /// <summary>Returns the time up to which units have been counted.</summary>
    public DateTime GetLastAddedDate() => lastAddedDate;

    public void SetLastAddedDate(DateTime date) => lastAddedDate = date;

    /// <summary>Returns how many units have been completed since the last call. The remaining time counts for the next unit.</summary>
    public int ExtractCharge()
    {
        var now = TimeService.CommandTime;
        if (now <= lastAddedDate)
            return 0;
        if (!IsBoosted)
            return ExtractUnits(now, UnitSpan);

        var boostEnd = boostStartTime + boostSpan;
        if (boostEnd > now)
            return ExtractUnits(now, boostedUnitSpan);
        IsBoosted = false;
        return ExtractUnits(boostEnd, boostedUnitSpan) + ExtractUnits(now, UnitSpan);
    }

    /// <summary>
    /// Takes back the units that were counted beyond <see cref="TimeService.CommandTime"/>, which can be earlier than the last count, and returns
    /// their number. They will be counted again.
    /// </summary>
    public int RevertFutureUnits()
    {
        var futureTicks = (lastAddedDate - TimeService.CommandTime).Ticks;
        if (futureTicks <= 0 || UnitSpan <= TimeSpan.Zero)
            return 0;
        var units = (futureTicks + UnitSpan.Ticks - 1) / UnitSpan.Ticks;
        lastAddedDate = lastAddedDate.AddTicks(-units * UnitSpan.Ticks);
        return (int)Math.Min(units, int.MaxValue);
    }

    public TimeSpan GetTimeDiff() => TimeService.CommandTime - lastAddedDate;

    /// <summary>Returns the time until the next unit plus almost a second, because displays cut off fractions of seconds. Ignores boosts.</summary>
    public TimeSpan GetRemainingTime() => AtLeastZero(UnitSpan + new TimeSpan(TimeSpan.TicksPerSecond - 1) - GetTimeDiff());

    public TimeSpan GetBoostRemainingTime() => AtLeastZero(boostStartTime + boostSpan - TimeService.CommandTime);

    /// <param name="boostAmount">The factor by which the timer runs faster.</param>
    public void TemporaryBoost(int boostAmount, TimeSpan boostDuration)
    {
        (IsBoosted, boostStartTime, boostSpan) = (true, TimeService.CommandTime, boostDuration);
        boostedUnitSpan = TimeSpan.FromMilliseconds(ToMilliseconds(UnitSpan) / boostAmount);
    }

    /// <summary>Sets the time per unit. A running boost keeps its factor.</summary>
    public void SetSecondsPerUnit(FixedPoint value)
    {
        var previous = ToMilliseconds(UnitSpan);
        SetUnitSpan(value);
        if (IsBoosted && previous > 0)
            boostedUnitSpan = TimeSpan.FromMilliseconds((2 * ToMilliseconds(boostedUnitSpan) * ToMilliseconds(UnitSpan) + previous) / (2 * previous));
    }

    // Doesn't shorten a boost, because the player has paid for it and the current time may be wrong.
    /// <inheritdoc cref="Player.ResetFutureStartTimes"/>
    public void ResetFutureStartTimes(DateTime now) => lastAddedDate = TimeService.Min(lastAddedDate, now);

    /// <summary>Discards the time for which no units have been counted yet.</summary>
    public void Clear() => lastAddedDate = TimeService.CommandTime;

    public Timer Clone() => (Timer)MemberwiseClone();

    public Offset<TimedResourceData> Serialize(FlatBufferBuilder fbb) => IsBoosted
        ? TimedResourceData.CreateTimedResourceData(
            fbb, SecondsPerUnit.GetRaw(), lastAddedDate.ToBinary(), true, boostStartTime.ToBinary(), boostSpan.Ticks, boostedUnitSpan.Ticks)
        : TimedResourceData.CreateTimedResourceData(fbb, SecondsPerUnit.GetRaw(), lastAddedDate.ToBinary());

    public override string ToString() => $"Timer[lastAddedDate:{lastAddedDate:o},unitSpan:{UnitSpan}]";

    private static TimeSpan AtLeastZero(TimeSpan span) => span > TimeSpan.Zero ? span : TimeSpan.Zero;

    private static long ToMilliseconds(TimeSpan span) => span.Ticks / TimeSpan.TicksPerMillisecond;

    /// <summary>
    /// Returns the number of whole units from <see cref="lastAddedDate"/> to the end, and adds their time to that date. Exactly one unit doesn't
    /// count yet.
    /// </summary>
    private int ExtractUnits(DateTime end, TimeSpan unitSpan)
    {
        var ticks = (end - lastAddedDate).Ticks;
        if (ticks <= unitSpan.Ticks || unitSpan <= TimeSpan.Zero)
            return 0;
        var count = ticks / unitSpan.Ticks;
        lastAddedDate = lastAddedDate.AddTicks(count * unitSpan.Ticks);
        return (int)Math.Min(count, int.MaxValue);
    }

    private void SetUnitSpan(FixedPoint seconds)
    {
        SecondsPerUnit = seconds;
        UnitSpan = TimeSpan.FromMilliseconds((long)seconds.GetRaw() * MILLISECONDS_PER_SECOND >> FixedPoint.FP);
    }
}
