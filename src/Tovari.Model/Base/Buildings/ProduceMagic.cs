namespace Tovari;

/// <summary>The spells of one kind that are still to be made.</summary>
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

    /// <summary>With the one in the making.</summary>
    public int Num { get; set; } = 1;

    public bool IsRunning => Num > 0;

    /// <summary>Of the one in the making.</summary>
    public TimeSpan RemainingTime { get; private set; }

    public TimeSpan TotalTime => RemainingTime + TimeSpan.FromSeconds(SpellType.CreateTime.Ticks / TimeSpan.TicksPerSecond * (Num - 1));

    /// <summary>Lets time pass until a spell is ready, and returns what is left of it.</summary>
    public TimeSpan CheckTime(TimeSpan span)
    {
        RemainingTime -= span;
        if (RemainingTime > TimeSpan.Zero)
            return TimeSpan.Zero;
        var left = -RemainingTime;
        Num--;
        if (IsRunning)
            ResetTime();
        return left;
    }

    public override string ToString() => "ProduceMagic:" + LogicType;

    private void ResetTime() => RemainingTime = SpellType.CreateTime;
}
