namespace Tovari;

/// <summary>A statistics entry for a change between two views, or for an operation, such as a tap on a button.</summary>
[WireType]
public class MoveSceneKPI
{
    public DateTime DateTime;
    public string? BeforeView;
    public string? AfterView;

    /// <summary>The operation; for a change between views, the player's last operation since the previous change.</summary>
    public string? Operation;

    /// <summary>Details about the new view, such as the banner that opened it; null or empty for none.</summary>
    public string? OptionalValue;
}

/// <summary>
/// Selects the entries that the client sends. If <see cref="Triggers"/> is null, it sends all changes between views; if <see cref="Operations"/> is
/// null, it sends no operations. An empty list selects nothing.
/// </summary>
[WireType]
public class MoveSceneKPISetting
{
    public List<MoveSceneKPITrigger>? Triggers;
    public List<MoveSceneKPITrigger>? Operations;
}

/// <summary>A filter for entries. Each field matches names that contain its text; null or empty matches any name.</summary>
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
