using Tovari.Engine;

namespace Tovari;

/// <summary>Which screens a player goes through, for the server's statistics.</summary>
public partial class MoveSceneKPIManager
{
    public static MoveSceneKPIManager Instance => World.Current.State<MoveSceneKPIManager>();

    public void OnCreateView(string view, string? option)
    {
    }

    public void OnDeleteView(string view)
    {
    }

    public void OnOperation(string operation)
    {
    }

    public void OnMomentView(string view)
    {
        OnCreateView(view, "");
        OnDeleteView(view);
    }

    public void Cleanup()
    {
    }
}
