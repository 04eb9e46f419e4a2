/*
 * Counts down in a popup without a close button until the attack ends. Two triggers can end the
 * wait: the popup's own timer reaching zero, or an EndLoginWaitNotify from the session. Both lead
 * to the view's EndWait, which closes the popup and runs the callback. The end time is kept in
 * UTC, because the countdown subtracts TimeService.UtcNow from it.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the time until an attack on the player's town ends. The server doesn't let the player log in before that.</summary>
public class AttackedUIAction : GUISharedViewAction<AttackedUIView>
{
    /// <param name="endCallback">Called when the attack is over. Not called if the popup is closed for another reason.</param>
    public AttackedUIAction(DateTime attackEndDate, Action endCallback)
        => (View.AttackEndDate, View.EndCallback) = (TimeService.ConvertToUtc(attackEndDate), endCallback);

    protected override void OnPerform(SceneObject? sender)
    {
        var session = View.GameLogicComponent;
        session.RegisterNotificationReceiver(typeof(EndLoginWaitNotify), EndWait);
        // Ties the registration to the popup's life, so a later notification doesn't reach a
        // closed view.
        View.CloseObservers += () => session.UnregisterNotificationReceiver(typeof(EndLoginWaitNotify), EndWait);
        View.Create();
    }

    private void EndWait(object notification) => View.EndWait();
}

public class AttackedUIView : GUISinglePopupView
{
    private const float Interval = 0.25f;

    public AttackedUIView()
    {
        WindowTitle = "攻撃を受けています!";
        IsVisibleCloseButton = false;
        TemplatePathList.Add(GUITemplatePaths.ATTACKED_POPUP);
    }

    public DateTime AttackEndDate { get; set; }

    public Action? EndCallback { get; set; }

    public void EndWait()
    {
        var callback = EndCallback;
        // Cleared before closing, so that if the timer and the notification both fire, the second
        // finds null and returns.
        EndCallback = null;
        if (callback == null)
            return;
        Close();
        callback();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        var timer = RootObject!.AddComponent<VKUITimerComponent>();
        timer.Interval = Interval;
        timer.IntervalEvent += _ =>
        {
            // Checked only when the timer fires, so the popup may close up to one Interval after
            // the end.
            if (ShowRemainingTime() <= TimeSpan.Zero)
                EndWait();
        };
        timer.Activate();
        // Fills the label at once instead of after the first interval.
        ShowRemainingTime();
    }

    private TimeSpan ShowRemainingTime()
    {
        var remaining = AttackEndDate - TimeService.UtcNow;
        FastFindInChildrenCache("TimeLabel")!.GetComponent<Label>()!.Text
            = "あと" + UIUtils.RemainingTime(remaining);
        return remaining;
    }
}
