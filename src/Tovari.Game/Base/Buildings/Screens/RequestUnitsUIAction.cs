using Tovari.Engine;

namespace Tovari;

/// <summary>Asks friends for people. Without a network there are none.</summary>
public static class RequestUnitsUIAction
{
    public static void CreateUI(ReinforcementCastle castle, SceneObject? sender)
        => MessageBoxUIAction.CreatePopup("援軍", "ネットワークモードのみ有効");
}
