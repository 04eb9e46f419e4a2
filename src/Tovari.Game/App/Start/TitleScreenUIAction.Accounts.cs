/*
 * Offers two account services from the title screen: taking over an account, for a machine with no
 * stored certification, and repayment, for one that has it. Both run through Visit, which makes a
 * temporary session, puts it into the right mode, connects and then shows the dialog. The dialog
 * gets an end callback that removes the session and gives the title its buttons back.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>What a player can ask a server for before he plays. It needs a session, which ends with the popup.</summary>
public partial class TitleScreenUIAction
{
    /// <summary>A machine that a server knows has an account already.</summary>
    private static bool ShowInhertingAccountButton()
        => GameEnvironment.GetVokSettings().UseNetWork && Tovari.GameLogicComponent.LoadUserCertification() == null;

    private static bool ShowRePaymentButton()
        => GameEnvironment.GetVokSettings().UseNetWork && GameEnvironment.IsShowRepaymentButton && Tovari.GameLogicComponent.LoadUserCertification() != null;

    private void OnClickInheritingButton(SceneObject sender)
    {
        // Asked again at the click, as the stored certification decides and not the state of the
        // button.
        if (ShowInhertingAccountButton())
            Visit(static (session, begin) => session.SetInheritingAccountMode(begin), (_, end) => new InheritingAccountUIAction(end).Perform(sender));
    }

    private void OnClickRePaymentButton()
    {
        if (!ShowRePaymentButton())
            return;
        var certification = Tovari.GameLogicComponent.LoadUserCertification()!;
        Visit(static (session, begin) => session.SetRepaymentingAccountMode(begin), (session, end) => session.ShowRepaymentDialog(certification, end));
    }

    /// <summary>
    /// The order is a chain of callbacks: setMode calls begin when it is ready, GetIpAddress then
    /// calls show, and show must call End, or the buttons stay disabled.
    /// </summary>
    private void Visit(Action<GameLogicComponent, Action> setMode, Action<GameLogicComponent, Action> show)
    {
        SetEnabledButtons(false);
        var visit = Resources2.InstantiateFromLocal(GUITemplatePaths.START_TEMPLATES[0]);
        var session = visit.GetComponent<GameLogicComponent>()!;
        setMode(session, () => session.GetIpAddress(null, () => show(session, End), isRepaymentOrInheriting: true));

        void End()
        {
            Scene.DestroyNow(visit);
            SetEnabledButtons(true);
            SetVisibleButtons(true);
        }
    }

    /// <summary>
    /// The start button is hidden, while the others are only disabled.
    /// </summary>
    private void SetEnabledButtons(bool isEnabled)
        => UpdateProperties([
            new GUIControllerInfo { Name = "StartButton", Visible = isEnabled },
            new GUIControllerInfo { Name = "Info", Enabled = isEnabled },
            new GUIControllerInfo { Name = "Inheriting", Enabled = isEnabled },
            new GUIControllerInfo { Name = "Payment", Enabled = isEnabled },
        ]);
}
