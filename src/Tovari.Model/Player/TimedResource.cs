namespace Tovari;

/// <summary>
/// A resource that grows with time, up to its maximum. Setting the amount restarts the time for the next unit; adding and subtracting don't.
/// </summary>
public class TimedResource : BaseResource
{
    /// <summary>For deserialization, which also reads the timer.</summary>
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
                AddUpToMax(units, ResourceChangeReason.TIMED_RESOURCE);
            return amount;
        }
        protected set
        {
            Timer?.Clear();
            base.Amount = value;
        }
    }

    /// <summary>Sets the amount, and the time from which it continues to grow.</summary>
    public void SetAmount(int newAmount, DateTime lastAddedDate)
    {
        Amount = newAmount;
        Timer!.SetLastAddedDate(lastAddedDate);
    }

    public bool IsBoosted()
    {
        AddGrownUnits();
        return Timer is { IsBoosted: true };
    }

    /// <summary>Changes the time per unit. Units that have grown so far are still calculated with the old one.</summary>
    public void UpdateTimer(FixedPoint secondsPerUnit)
    {
        if (Timer == null)
            Timer = new Timer(secondsPerUnit);
        else if (Timer.SecondsPerUnit != secondsPerUnit)
        {
            AddGrownUnits();
            Timer.SetSecondsPerUnit(secondsPerUnit);
        }
    }

    /// <inheritdoc cref="Timer.TemporaryBoost"/>
    public void TemporaryBoost(int boostAmount, TimeSpan boostDuration)
    {
        // With a server, the boost began a little before the response arrived. Units counted since its start are taken back and calculated again.
        amount -= Math.Min(amount, Timer!.RevertFutureUnits());
        AddGrownUnits();
        Timer.TemporaryBoost(boostAmount, boostDuration);
    }

    /// <inheritdoc cref="Timer.GetRemainingTime"/>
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
        Timer = new Timer(data.GetSpecialization(new TimedResourceData()) ?? throw RecordVerifier.CreateError("the timer of a resource", "is missing"));
    }

    protected override void SerializeSpecialization(FlatBufferBuilder fbb, out ResourceUnion type, out int offset) =>
        (type, offset) = (ResourceUnion.TimedResourceData, Timer!.Serialize(fbb).Value);

    // The getter of Amount adds them.
    private void AddGrownUnits() => _ = Amount;
}
