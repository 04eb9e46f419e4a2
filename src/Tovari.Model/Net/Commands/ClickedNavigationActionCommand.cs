namespace Tovari;

/// <summary>Tells the server which advice players follow.</summary>
[WireType]
public class ClickedNavigationActionCommand : ServiceFunctionCommand<bool, PlayerService>
{
    private readonly int priority;
    private readonly string property;

    /// <param name="priority">That of the advice, which names it.</param>
    /// <param name="property">What the advice was about; may be empty.</param>
    public ClickedNavigationActionCommand(int priority, string property) => (this.priority, this.property) = (priority, property);

    public override bool Execute(PlayerService service)
    {
        service.ClickedNavigationAction(priority, property);
        return true;
    }
}
