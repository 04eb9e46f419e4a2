namespace Tovari;

/// <summary>One firing of one skill.</summary>
public partial class SkillLogic
{
    public virtual bool IsCompleted => true;

    /// <summary>The skill was made ready again and fires once more.</summary>
    public bool IsReused { get; set; }

    public virtual void Execute()
    {
    }

    public virtual void Destroy()
    {
    }
}
