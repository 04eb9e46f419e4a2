namespace Tovari;

public partial class GameLogicComponent
{
    public void ShowRestartDialog(string title, string message, bool native, bool isMaint) => throw new NotImplementedException();
}
