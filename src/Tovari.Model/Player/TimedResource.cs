namespace Tovari;

/// <summary>A resource that grows by itself up to its cap. Whatever sets the amount restarts the unit in progress; spending doesn't.</summary>
public class TimedResource : BaseResource
{
    /// <summary>For records, which bring the timer with them.</summary>
    public TimedResource()
    {
    }

    public TimedResource(FixedPoint secondsPerUnit, ResourceType type) : base(type) => Timer = new Timer(secondsPerUnit);

    public Timer? Timer { get; private set; }

    public override int Amount
    {
        get
        {
            if (Timer?.ExtractCharge() is > 0 and var units)
                AddInternal(units, ResourceChangeReason.TIMED_RESOURCE);
            return amount;
        }
        protected set
        {
            Timer?.Clear();
            base.Amount = value;
        }
    }

    /// <summary>The amount and the time from which it grows on.</summary>
    public void SetAmount(int newAmount, DateTime lastAddedDate)
    {
        Amount = newAmount;
        Timer!.SetLastAddedDate(lastAddedDate);
    }

    public bool IsBoosted()
    {
        CountUnits();
        return Timer is { IsBoosted: true };
    }

    /// <summary>What has grown so far keeps its old pace.</summary>
    public void UpdateTimer(FixedPoint secondsPerUnit)
    {
        if (Timer == null)
            Timer = new Timer(secondsPerUnit);
        else if (Timer.SecondsPerUnit != secondsPerUnit)
        {
            CountUnits();
            Timer.SetSecondsPerUnit(secondsPerUnit);
        }
    }

    /// <inheritdoc cref="Timer.TemporaryBoost"/>
    public void TemporaryBoost(int boostAmount, TimeSpan boostDuration)
    {
        // With a server the boost began a little before its answer came: what has grown meanwhile grows anew.
        amount -= Math.Min(amount, Timer!.TakeBackUnits());
        CountUnits();
        Timer.TemporaryBoost(boostAmount, boostDuration);
    }

    public TimeSpan GetRemainingTime() => Timer!.GetRemainingTime();

    public TimeSpan GetBoostRemainingTime() => Timer!.GetBoostRemainingTime();

    public TimeSpan GetRemainingTimeToMax() =>
        MaxAmount - Amount is > 0 and var gap ? GetRemainingTime() + Timer!.UnitSpan * (gap - 1) : TimeSpan.Zero;

    public override BaseResource Clone()
    {
        var clone = (TimedResource)base.Clone();
        clone.Timer = Timer?.Clone();
        return clone;
    }

    public override void Deserialize(BaseResourceData data)
    {
        base.Deserialize(data);
        Timer = new Timer(data.GetSpecialization(new TimedResourceData()) ?? throw RecordVerifier.Damaged("the timer of a resource", "is missing"));
    }

    protected override void SerializeSpecialization(FlatBufferBuilder fbb, out ResourceUnion type, out int offset) =>
        (type, offset) = (ResourceUnion.TimedResourceData, Timer!.Serialize(fbb).Value);

    private void CountUnits() => _ = Amount;
}
