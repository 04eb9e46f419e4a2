namespace Tovari;

/// <summary>A change between two screens, or an operation on one.</summary>
[WireType]
public class MoveSceneKPI
{
    public DateTime DateTime;
    public string? BeforeView;
    public string? AfterView;

    /// <summary>The player's last operation before the change.</summary>
    public string? Operation;

    /// <summary>Distinguishes this opening of the new view from others.</summary>
    public string? OptionalValue;
}

/// <summary>
/// Which entries the server wants. If <see cref="Triggers"/> is null, it gets all changes between screens; if <see cref="Operations"/> is null, no
/// operations. An empty list selects nothing.
/// </summary>
[WireType]
public class MoveSceneKPISetting
{
    public List<MoveSceneKPITrigger>? Triggers;
    public List<MoveSceneKPITrigger>? Operations;
}

/// <summary>A filter for entries. Each field is a part of the name to find; null or empty matches any name.</summary>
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
