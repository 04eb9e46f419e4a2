using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the prize of one day. Today's is stamped as received, in an animation that the player can't skip.</summary>
public class LoginBonusElementUIViewComponent : Component, ILoginBonusCollectEventHandler
{
    [TemplateField] private SquareCardComponent prize;
    [TemplateField] private Label numberLabel;
    [TemplateField] private Label dateLabel;
    [TemplateField] private SceneObject acquiredObj;
    [TemplateField] private Animator animator;

    /// <summary>Whether this component has locked the UI.</summary>
    private bool disabledModeAll;

    public void Initialize(LoginBonusResult loginBonusResult, int dayCount)
    {
        var content = loginBonusResult.Campaign.GetDisplayedPrize(dayCount);
        SceneObject.SetActive(content != null);
        if (content == null)
            return;
        prize.SetItemSetContent(content);
        prize.Label?.SceneObject.SetActive(false);
        numberLabel.Text = UIUtils.ToCount(content.Amount.InitializeAmount);
        dateLabel.Text = dayCount + "日目";
        acquiredObj.SetActive(dayCount <= loginBonusResult.TotalDayCount);
        animator.Enabled = dayCount == loginBonusResult.TotalDayCount;
    }

    public void PaySe_Collect_1() => SoundManager.PlayCommonSE(SEClips.LoginBonus_Collect_1);

    public void PaySe_Collect_2() => SoundManager.PlayCommonSE(SEClips.LoginBonus_Collect_2);

    public void OnStateEnter()
    {
        disabledModeAll = true;
        GUIViewUtils.SetDisabledModeAll(true);
        // The barrier behind the window stays enabled, so that taps during the animation don't reach the town.
        if (SceneObject.GetComponentInParent<VKUIPopupWindowComponent>()?.ModalCollider is { } barrier)
            GUIViewUtils.ClearDisabledMode(barrier.SceneObject);
    }

    public void OnStateExit()
    {
        if (!disabledModeAll)
            return;
        disabledModeAll = false;
        GUIViewUtils.ClearDisabledModeAll();
    }

    /// <summary>Unlocks the UI even if the animation is cut short.</summary>
    protected override void OnDisable() => OnStateExit();
}

/// <summary>Handles the start and the end of the animation in which a prize is collected.</summary>
public interface ILoginBonusCollectEventHandler
{
    void OnStateEnter();

    void OnStateExit();
}

/// <summary>Attached to the animator's state in which the prize is stamped as received.</summary>
public class LoginBonusCollectStateMachine : StateBehaviour
{
    public override void OnStateEnter(Animator animator, AnimatorState state) => CallHandler(animator, static handler => handler.OnStateEnter());

    public override void OnStateExit(Animator animator, AnimatorState state) => CallHandler(animator, static handler => handler.OnStateExit());

    private static void CallHandler(Animator animator, Action<ILoginBonusCollectEventHandler> call)
    {
        if (animator.SceneObject.GetComponent<LoginBonusElementUIViewComponent>() is { } day)
            call(day);
    }
}
