using Tovari.Engine;

namespace Tovari;

/// <summary>Chooses among the side stories of the player's characters.</summary>
public class SelectSideStoryAreaUIAction : GUIController
{
    protected override void OnPerform(SceneObject? sender)
    {
        var areas = Player.Instance!.StageResults.GetUnlockAreaListForSideStoryStage(SideStoryData.Instance, Player.Instance.GotCardTypeIdList);
        if (areas.Count == 0)
            new NotificationLabelUIAction("まだ開いている外伝はありません。", UIUtils.WARNING_COLOR).Perform();
        else
            new SelectSideStoryStageUIAction(areas[0], Player.Instance.GotCardTypeIdList, null).Perform(sender);
    }
}
