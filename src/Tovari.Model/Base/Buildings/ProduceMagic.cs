namespace Tovari;

/// <summary>The spells of one kind in the queue of a laboratory.</summary>
[WireType]
public class ProduceMagic
{
    [NonSerialized]
    private SpellType? spellType;

    public ProduceMagic(SpellLogicType magicType)
    {
        LogicType = magicType;
        ResetTime();
    }

    private ProduceMagic()
    {
    }

    public SpellLogicType LogicType { get; private set; }

    public SpellType SpellType => spellType ??= Master<SpellType>.GetList().Find(type => type.SpellLogicType == LogicType)
        ?? throw new ArgumentException("Unknown spell logic: " + LogicType);

    /// <summary>Includes the spell that is being produced.</summary>
    public int Num { get; set; } = 1;

    public bool IsRunning => Num > 0;

    /// <summary>Remaining production time of the next spell of this kind.</summary>
    public TimeSpan RemainingTime { get; private set; }

    /// <summary>Remaining production time of all spells of this kind.</summary>
    public TimeSpan TotalTime => RemainingTime + TimeSpan.FromSeconds(SpellType.CreateTime.Ticks / TimeSpan.TicksPerSecond * (Num - 1));

    /// <summary>Continues the production for the given time, at most until one spell is completed. Returns the unused time.</summary>
    public TimeSpan CheckTime(TimeSpan span)
    {
        RemainingTime -= span;
        if (RemainingTime > TimeSpan.Zero)
            return TimeSpan.Zero;
        var unusedTime = -RemainingTime;
        Num--;
        if (IsRunning)
            ResetTime();
        return unusedTime;
    }

    public override string ToString() => "ProduceMagic:" + LogicType;

    private void ResetTime() => RemainingTime = SpellType.CreateTime;
}
