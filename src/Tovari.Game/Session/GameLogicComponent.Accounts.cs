namespace Tovari;

/// <summary>Sessions that the title begins for something else than playing: they end after the check of the version.</summary>
public partial class GameLogicComponent
{
    internal Action? TryInheritingAccountCallback { get; private set; }

    /// <summary>Must come before the session's first frame.</summary>
    public void SetInheritingAccountMode(Action tryInheritingAccountCallback) => TryInheritingAccountCallback = tryInheritingAccountCallback;

    /// <inheritdoc cref="SetInheritingAccountMode"/>
    public void SetRepaymentingAccountMode(Action tryRepaymentingAccountCallback) => TryInheritingAccountCallback = tryRepaymentingAccountCallback;

    /// <summary>Asks whether the user may come in now. If not, the session ends with the server's reason.</summary>
    /// <param name="userCertification">Null for somebody whom no server knows.</param>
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
