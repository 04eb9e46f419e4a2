namespace Tovari;

/// <summary>One firing of one skill.</summary>
public abstract partial class SkillLogic
{
    public virtual bool IsCompleted => throw new NotImplementedException();

    /// <summary>The skill was made ready again and fires once more.</summary>
    public bool IsReused { get; set; }

    public virtual void Execute() => throw new NotImplementedException();

    public virtual void Destroy()
    {
    }
}
