namespace Tovari;

/// <summary>A unit's temporary damage multipliers against certain kinds of targets.</summary>
public class SpecificAttackValue : IManageableRaiser
{
    /// <summary>Indexed by <see cref="CardFavorite"/>.</summary>
    private readonly OnceEffectRaiser[] raiser = new OnceEffectRaiser[Enum.GetValues<CardFavorite>().Length];

    private readonly RaiserManager? manager = RaiserManager.Instance;

    public SpecificAttackValue()
    {
        for (var i = 0; i < raiser.Length; i++)
            raiser[i] = new OnceEffectRaiser(forceOverride: true);
        manager?.Add(this);
    }

    /// <summary>Whether <see cref="LogicUpdate"/> has nothing to do until the next <see cref="Raise"/>.</summary>
    public bool IsIdle { get; private set; } = true;

    public readonly record struct RaisedValue(FixedPoint Value, object? Executer);

    /// <param name="raiseValue">Damage in percent; 100 changes nothing.</param>
    /// <param name="time">Duration in frames.</param>
    public void Raise(int raiseValue, int time, Raiser.Type type, CardFavorite favorite, bool canInvalid, object? executer)
    {
        raiser[(int)favorite].Raise(raiseValue, time + (RaiserManager.Instance?.GameTime ?? 0), type, canInvalid, executer);
        if (!IsIdle)
            return;
        IsIdle = false;
        manager?.ResumeUpdates(this);
    }

    public void LogicUpdate(int gameTime, bool isInvalid)
    {
        if (IsIdle)
            return;
        IsIdle = true;
        foreach (var channel in raiser)
        {
            channel.LogicUpdate(gameTime, isInvalid);
            IsIdle &= channel.IsIdle;
        }
    }

    public void InvalidBuff() => LogicUpdate(RaiserManager.Instance?.GameTime ?? 0, true);

    public void Destroy() => RaiserManager.Instance?.Remove(this);

    /// <summary>Returns the largest multiplier that applies to the target, at least 1.</summary>
    public RaisedValue GetMaxRaised(FieldElement target)
    {
        var best = new RaisedValue(FixedPoint.ONE, null);
        if (IsIdle)
            return best;
        for (var i = 0; i < raiser.Length; i++)
        {
            var channel = raiser[i];
            if (channel.IsRaised && channel.FixedPointValue > best.Value && Unit.CheckFavoriteTargetType((CardFavorite)i, target))
                best = new RaisedValue(channel.FixedPointValue, channel.RaisedExecuter);
        }
        return best;
    }
}
