namespace Tovari;

/// <summary>Turns the time that passes into units. A boost shortens the time for one unit for a while.</summary>
public class Timer
{
    private const int MILLISECONDS = 1000;

    private DateTime lastAddedDate = TimeService.CommandTime;
    private DateTime boostStartTime;
    private TimeSpan boostSpan;
    private TimeSpan boostedUnitSpan;

    public Timer(FixedPoint secondsPerUnit) => SetUnit(secondsPerUnit);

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

    /// <summary>The end of a boost is only noticed by <see cref="ExtractCharge"/>.</summary>
    public bool IsBoosted { get; private set; }

    /// <summary>Up to when units have been counted.</summary>
    public DateTime GetLastAddedDate() => lastAddedDate;

    public void SetLastAddedDate(DateTime date) => lastAddedDate = date;

    /// <summary>The whole units since the last call. What is left of the time counts for the next one.</summary>
    public int ExtractCharge()
    {
        var now = TimeService.CommandTime;
        if (now <= lastAddedDate)
            return 0;
        if (!IsBoosted)
            return TakeUnits(now, UnitSpan);

        var boostEnd = boostStartTime + boostSpan;
        if (boostEnd > now)
            return TakeUnits(now, boostedUnitSpan);
        IsBoosted = false;
        return TakeUnits(boostEnd, boostedUnitSpan) + TakeUnits(now, UnitSpan);
    }

    /// <summary>The units that were counted for a time after the present one. They will be counted again.</summary>
    public int TakeBackUnits()
    {
        var early = (lastAddedDate - TimeService.CommandTime).Ticks;
        if (early <= 0 || UnitSpan <= TimeSpan.Zero)
            return 0;
        var units = (early + UnitSpan.Ticks - 1) / UnitSpan.Ticks;
        lastAddedDate = lastAddedDate.AddTicks(-units * UnitSpan.Ticks);
        return (int)Math.Min(units, int.MaxValue);
    }

    public TimeSpan GetTimeDiff() => TimeService.CommandTime - lastAddedDate;

    /// <summary>To the next unit, so that whole seconds are rounded up. A boost isn't considered.</summary>
    public TimeSpan GetRemainingTime() => AtLeastZero(UnitSpan + new TimeSpan(TimeSpan.TicksPerSecond - 1) - GetTimeDiff());

    public TimeSpan GetBoostRemainingTime() => AtLeastZero(boostStartTime + boostSpan - TimeService.CommandTime);

    /// <param name="boostAmount">How many times as fast.</param>
    public void TemporaryBoost(int boostAmount, TimeSpan boostDuration)
    {
        (IsBoosted, boostStartTime, boostSpan) = (true, TimeService.CommandTime, boostDuration);
        boostedUnitSpan = TimeSpan.FromMilliseconds(ToMilliseconds(UnitSpan) / boostAmount);
    }

    /// <summary>A running boost keeps its factor.</summary>
    public void SetSecondsPerUnit(FixedPoint value)
    {
        var former = ToMilliseconds(UnitSpan);
        SetUnit(value);
        if (IsBoosted && former > 0)
            boostedUnitSpan = TimeSpan.FromMilliseconds((2 * ToMilliseconds(boostedUnitSpan) * ToMilliseconds(UnitSpan) + former) / (2 * former));
    }

    // A boost keeps its end: it was paid for, and the clock may be wrong now instead.
    /// <inheritdoc cref="Player.ForgetFuture"/>
    public void ForgetFuture(DateTime now) => lastAddedDate = TimeService.Min(lastAddedDate, now);

    /// <summary>The unit in progress starts over.</summary>
    public void Clear() => lastAddedDate = TimeService.CommandTime;

    public Timer Clone() => (Timer)MemberwiseClone();

    public Offset<TimedResourceData> Serialize(FlatBufferBuilder fbb) => IsBoosted
        ? TimedResourceData.CreateTimedResourceData(
            fbb, SecondsPerUnit.GetRaw(), lastAddedDate.ToBinary(), true, boostStartTime.ToBinary(), boostSpan.Ticks, boostedUnitSpan.Ticks)
        : TimedResourceData.CreateTimedResourceData(fbb, SecondsPerUnit.GetRaw(), lastAddedDate.ToBinary());

    public override string ToString() => $"Timer[lastAddedDate:{lastAddedDate:o},unitSpan:{UnitSpan}]";

    private static TimeSpan AtLeastZero(TimeSpan span) => span > TimeSpan.Zero ? span : TimeSpan.Zero;

    private static long ToMilliseconds(TimeSpan span) => span.Ticks / TimeSpan.TicksPerMillisecond;

    private int TakeUnits(DateTime end, TimeSpan unit)
    {
        var ticks = (end - lastAddedDate).Ticks;
        if (ticks <= unit.Ticks || unit <= TimeSpan.Zero)
            return 0;
        var count = ticks / unit.Ticks;
        lastAddedDate = lastAddedDate.AddTicks(count * unit.Ticks);
        return (int)Math.Min(count, int.MaxValue);
    }

    private void SetUnit(FixedPoint seconds)
    {
        SecondsPerUnit = seconds;
        UnitSpan = TimeSpan.FromMilliseconds((long)seconds.GetRaw() * MILLISECONDS >> FixedPoint.FP);
    }
}
