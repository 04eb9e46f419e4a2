namespace Tovari;

/// <summary>One step between two screens, or something done on one.</summary>
[WireType]
public class MoveSceneKPI
{
    public DateTime DateTime;
    public string? BeforeView;
    public string? AfterView;

    /// <summary>What the player did last before the step.</summary>
    public string? Operation;

    /// <summary>What tells this opening of the view from others.</summary>
    public string? OptionalValue;
}

/// <summary>What the server wants to know of. A missing list of operations wants none, a missing list of steps wants all.</summary>
[WireType]
public class MoveSceneKPISetting
{
    public List<MoveSceneKPITrigger>? Triggers;
    public List<MoveSceneKPITrigger>? Operations;
}

/// <summary>Parts of names; an empty one matches any.</summary>
[WireType]
public class MoveSceneKPITrigger
{
    public string? BeforeView;
    public string? AfterView;
    public string? Operation;

    public bool IsMatch(MoveSceneKPI log)
        => Contains(log.BeforeView, BeforeView) && Contains(log.AfterView, AfterView) && Contains(log.Operation, Operation);

    private static bool Contains(string? text, string? part) => (text ?? "").Contains(part ?? "", StringComparison.Ordinal);
}
