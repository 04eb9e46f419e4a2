namespace Tovari;

/// <summary>Temporary sessions that the title screen starts for an account transfer or a refund. They check the version, but never log in.</summary>
public partial class GameLogicComponent
{
    internal Action? TryInheritingAccountCallback { get; private set; }

    /// <summary>Sets the function to call after the version check, instead of the login. Must be called before the session's first frame.</summary>
    public void SetInheritingAccountMode(Action tryInheritingAccountCallback) => TryInheritingAccountCallback = tryInheritingAccountCallback;

    /// <inheritdoc cref="SetInheritingAccountMode"/>
    public void SetRepaymentingAccountMode(Action tryRepaymentingAccountCallback) => TryInheritingAccountCallback = tryRepaymentingAccountCallback;

    /// <summary>Queries whether the user may log in now. If not, the session ends with the server's message.</summary>
    /// <param name="userCertification">Null to query without a user id.</param>
    public void GetIpAddress(UserCertification? userCertification, Action callback, bool isRepaymentOrInheriting)
        => WhenAnswered(ExecuteDispatchService(new GetServerIpDispatchCommand(userCertification?.UserId ?? -1, isRepaymentOrInheriting)), answer =>
        {
            if (answer.IsSuccess)
                callback();
            else
                ShowRestartDialog("メンテナンスのお知らせ", answer.Message ?? "", native: false, isMaint: true);
        });

    public void ShowRepaymentDialog(UserCertification userCertification, Action closeCallback)
        => WhenAnswered(ExecuteServerService(new TryRepaymentCommand(userCertification)), answer =>
        {
            if (!answer.IsSuccess)
            {
                ShowRestartDialog("エラー", answer.Message ?? "", native: false, isMaint: true);
                return;
            }
            new MessageBoxUIAction("払い戻しについて", answer.Message ?? "", () =>
            {
                ApplicationUtils.OpenMailerFromRepayment(answer.RepaymentCode ?? "");
                closeCallback();
            }, closeCallback).Perform();
        });
}
