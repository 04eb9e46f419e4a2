using Tovari.Engine;

namespace Tovari;

/// <summary>Chooses what to win in a free battle against another player.</summary>
public class SelectEvolutionMaterialTypeUIAction : GUIController
{
    protected override void OnPerform(SceneObject? sender)
        => new NotificationLabelUIAction("ネットワークモードのみ有効", UIUtils.WARNING_COLOR).Perform();
}
