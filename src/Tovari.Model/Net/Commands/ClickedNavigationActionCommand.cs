namespace Tovari;

/// <summary>Reports that the player has tapped the button of the advice on the home screen.</summary>
[WireType]
public class ClickedNavigationActionCommand : ServiceFunctionCommand<bool, PlayerService>
{
    private readonly int priority;
    private readonly string property;

    /// <param name="priority">The priority of the advice, which identifies it.</param>
    /// <param name="property">The text that the game inserted into the advice, such as a name; may be empty.</param>
    public ClickedNavigationActionCommand(int priority, string property) => (this.priority, this.property) = (priority, property);

    public override bool Execute(PlayerService service)
    {
        service.ClickedNavigationAction(priority, property);
        return true;
    }
}
