/*
 * Handles the removal of an obstacle from the finished work to the vanished object.
 * FinishUpgradeAction decides whether to fade, subscribes to the obstacle's collect notification
 * and then issues the removal command. CollectGem reacts to the notification with sounds, effects
 * and labels, while Destroy either acts at once or delays the real destruction until the fade is
 * over.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>The view of an obstacle, such as a tree. A removed obstacle fades out and may yield gems.</summary>
public class ObstacleComponent : MapElementComponent
{
    private const float FADEOUT_TIME = 4;

    private Obstacle? obstacle;
    private bool needFadeoutFlag;

    public override void NormalizeGroupButtons()
    {
        if (!IsGroupButtonUpToDate() && ClearAndCheckIfSelectedForGroupButton())
            OpenGroupButtons(new ObstacleGroupButtonUIAction(this));
    }

    public override void Destroy()
    {
        if (!needFadeoutFlag)
        {
            base.Destroy();
            return;
        }
        // The object lives on for FADEOUT_TIME seconds, so it is deselected and made untouchable
        // now; otherwise the player could still use an obstacle that is already gone.
        MapElement!.ExecuteFadeOut(false, false);
        if (IsSelected())
            DeregisterMapElementComponent(true);
        disableTouchFlag = true;
        // Not a coroutine, because that would stop when the field is hidden.
        Invoke(base.Destroy, FADEOUT_TIME);
    }

    protected override bool ShouldDisplayGroupButton() => IsMainSelected() && MapElement!.IsNotPurchased() && !Session.IsAccessLimited;

    /// <summary>
    /// Up to date means that the obstacle's own buttons are open when they should be, and that no
    /// buttons are open when they shouldn't.
    /// </summary>
    protected override bool IsGroupButtonUpToDate()
        => ShouldDisplayGroupButton() ? GroupButtonView is ObstacleGroupButtonUIView : GroupButtonView == null;

    protected override void ShowFinishUpgradeLabel(SceneObject recreatedObj)
    {
    }

    protected override void FinishUpgradeAction()
    {
        // Stays false outside build mode, where Destroy then removes the object without a fade.
        needFadeoutFlag = Session.IsBuildMode;
        base.FinishUpgradeAction();
        obstacle = MapElement as Obstacle;
        // Subscribed before the command is issued, so a notification raised while it executes
        // isn't missed.
        if (obstacle != null)
            obstacle.CollectObservers += CollectGem;
        Session.ExecutePlayerCommandIfAllowed(new RemoveObstacleCommand());
    }

    protected override void OnDestroy()
    {
        // Covers an object destroyed before any notification arrived. After CollectGem has run,
        // this removal has no effect.
        base.OnDestroy();
        if (obstacle != null)
            obstacle.CollectObservers -= CollectGem;
    }

    private void CollectGem(int amount)
    {
        // Unsubscribes first, so one removal is celebrated once, even if the method returns early
        // below.
        obstacle!.CollectObservers -= CollectGem;
        if (!Session.IsBuildMode)
            return;
        // An obstacle without gems gets just the sound of finished work, with no label or effect.
        if (amount < 1)
        {
            SoundManager.PlayCommonSE(SEClips.EndBuilding);
            return;
        }
        EffectCreaterManager.Instance?.BuildingEffectCreater.CreateCollectGemsFromObstacle(this);
        SoundManager.PlayCommonSE(SEClips.Gem_Get);
        var position = FieldComponent!.GetWorldPositionFromFixedPointPosition(obstacle.GetBottomRightPosition());
        CollectResourceLabelUIAction.CreateLabel(position, amount, ResourceType.Gems, true);
        CollectedPictureComponent.ShowFromField(position, ResourceType.Gems, share: 0);
        var text = UIStrings.Get("GEMS_FROM_OBSTACLE", NameUtils.ToStringExt(obstacle), amount);
        new NotificationLabelUIAction(text, Color.White).Perform();
    }
}
