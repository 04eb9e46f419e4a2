namespace Tovari;

/// <summary>A special role that rides along with a unit's behaviour and survives its replacement.</summary>
public abstract partial class SubAlgorithm
{
    protected Algorithm parent = null!;
    protected Unit unit = null!;

    /// <summary>Also enters this object in the field's registry, until the unit dies.</summary>
    public virtual void Initialize(Algorithm parent, Unit unit) => throw new NotImplementedException();

    /// <summary>Runs before each step of the behaviour, which obeys the answer.</summary>
    public virtual SubAlgorithmState LogicUpdate() => SubAlgorithmState.None;
}

public enum SubAlgorithmState : byte
{
    /// <summary>The behaviour goes on.</summary>
    None,
    /// <summary>The unit holds still in this frame.</summary>
    Stop,
    Attack,
}
