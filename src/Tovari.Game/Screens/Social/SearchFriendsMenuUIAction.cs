using Tovari.Engine;

namespace Tovari;

/// <summary>Looks for new friends among all players, whom only a server knows.</summary>
public class SearchFriendsMenuUIAction : GUIController
{
    protected override void OnPerform(SceneObject? sender)
        => new NotificationLabelUIAction("ネットワークモードのみ有効", UIUtils.WARNING_COLOR).Perform();
}
