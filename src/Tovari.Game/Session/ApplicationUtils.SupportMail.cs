/*
 * Builds the text of support mails and hands it to the player's mail program as a mailto URL. An
 * inquiry and a refund request differ in their text and in how they find the player's ID. Both end
 * with the same device data and go through the private OpenMailer, which checks the address, opens
 * the URL and then sends the client log.
 */
using System.Globalization;
using System.Text;
using Tovari.Engine;

namespace Tovari;

/// <summary>Prepares emails to the support team, with data about the player and his machine.</summary>
public static partial class ApplicationUtils
{
    /// <summary>Like <see cref="OpenMailer()"/>. Doesn't ask for confirmation.</summary>
    public static void ConfirmOpenMailer(SceneObject? obj) => OpenMailer();

    /// <summary>Opens the player's mail program with a prepared inquiry to the support team.</summary>
    public static void OpenMailer()
    {
        LogService.LogOnClient("お問い合わせメーラー起動");
        // Works without a loaded player too: the stored certification can then still supply the
        // ID.
        OpenMailer(CreateInquiry(Player.Instance, GameLogicComponent.LoadStoredCertification()));
    }

    /// <summary>Opens the player's mail program with a refund request that contains the given code.</summary>
    public static void OpenMailerFromRepayment(string repaymentCode)
    {
        LogService.LogOnClient("【払い戻し】お問い合わせメーラー起動");
        // A refund can't be assigned without an ID, so a missing certification throws here, before
        // any mail is opened.
        var certification = GameLogicComponent.LoadUserCertification() ?? throw new InvalidOperationException("プレイヤー情報が見つかりません。");
        OpenMailer(CreateRepaymentRequest(certification.UserId, repaymentCode));
    }

    /// <summary>
    /// Escaping keeps the text inside its parameter: "a&amp;b" becomes "a%26b" instead of starting
    /// a new parameter, and line breaks survive as percent codes.
    /// </summary>
    internal static string CreateMailtoUrl(string subject, string body)
        => $"mailto:{Mail_Adress}?subject={Uri.EscapeDataString(subject)}&body={Uri.EscapeDataString(body)}";

    /// <summary>
    /// The blank lines at the top leave room for the player's own words. What follows the ※ line is
    /// to be sent unchanged.
    /// </summary>
    internal static string CreateRepaymentRequest(long userId, string repaymentCode) => $"""
        --------- 払い戻し受付フォーム ---------



        ※以下の内容を変更せず、そのまま送信してください。

        {FormatUserId(userId)}
        【払い戻しコード】：{repaymentCode}
        {GetDeviceInfo()}
        """;

    internal static string CreateInquiry(Player? player, UserCertification? certification)
    {
        // The empty last line of this literal is needed: it ends the text with a line break, so
        // that the first appended entry starts on a line of its own.
        var mailBody = new StringBuilder("""
            --------- お問合せ内容をご記載ください ---------



            ※以下の内容が記載/添付されているとより詳細な調査が可能になります
            ・問題が発生した日時
            ・問題が発生した際の状況
            ・問題が発生した際の操作手順
            ・問題が発生した際のスクリーンショット
            ・問題に関係する他プレイヤー様の名前とID
            ・エラーメッセージが表示されていた場合その内容

            --------- 以下の内容は変更しないでください ---------

            """);
        if (player != null)
            mailBody.AppendLine("【プレイヤー名】：" + player.Name);
        // The loaded player's ID takes precedence, then the one from the certification. With
        // neither, the line is left out.
        if ((player?.Id ?? certification?.UserId) is { } id)
            mailBody.AppendLine(FormatUserId(id));
        return mailBody.Append(GetDeviceInfo()).ToString();
    }

    private static void OpenMailer(string mailBody)
    {
        // Without an address there is nothing to open: the player gets a popup, and no log is
        // sent.
        if (Mail_Adress.Length == 0)
        {
            MessageBoxUIAction.CreatePopup("お問い合わせ", UIStrings.Get("MAIL_ADDRESS_MISSING"), textPivot: Pivot.Center);
            return;
        }
        // The callback gives the address and the body to CopyAndShowMessage, so that the player
        // can still write the mail by hand. Inquiry and refund request share the same subject.
        SystemBrowser.Open(
            CreateMailtoUrl(UIStrings.Get("INQUIRY_MAIL_TITLE"), mailBody), () => CopyAndShowMessage("MAIL_PROGRAM_MISSING", Mail_Adress, mailBody));
        ClientLogManager.SendLog();
    }

    private static string FormatUserId(long userId) => "【プレイヤーID】：" + UIUtils.GetDisplayUserId(userId);

    private static string GetDeviceInfo()
    {
        var lines = new StringBuilder();
        lines.AppendLine("【アプリバージョン】：" + GetCurrentVersion());
        lines.AppendLine("【OS】：" + Device.OperatingSystem);
        lines.AppendLine("【デバイス名】：" + GetDeviceName());
        lines.AppendLine($"【ストレージ空き容量】：{FormatNumber(GetAvailableStorage)}byte");
        lines.AppendLine($"【画面解像度】：{Screen.Width}x{Screen.Height}(px)");
        lines.AppendLine("【CPU】：" + Device.Processor);
        lines.AppendLine("【論理コア数】：" + Device.ProcessorCount);
        // The line is left out when the clock speed is reported as zero or less.
        if (Device.ProcessorMegahertz > 0)
            lines.AppendLine($"【周波数】：{FormatNumber(Device.ProcessorMegahertz)}MHz");
        lines.AppendLine($"【システムメモリ】：{FormatNumber(Device.MemoryMegabytes)}MB");
        lines.AppendLine("【GPU】：" + Device.Graphics.Device);
        lines.AppendLine("【グラフィックスAPI】：" + Device.Graphics.Api);
        lines.AppendLine($"【ビデオメモリ】：{FormatNumber(Device.Graphics.MemoryMegabytes)}MB");
        lines.AppendLine("【シェーダー性能レベル】：" + Device.Graphics.ShaderLevel);
        // Append instead of AppendLine, as this is the end of the mail. Any other state of the
        // network counts as no connection.
        lines.Append(Device.Reachability switch
        {
            Reachability.LocalNetwork => "【ネットワーク回線】：Wifi通信",
            Reachability.Carrier => "【ネットワーク回線】：キャリア通信",
            _ => "【ネットワーク回線】：なし",
        });
        return lines.ToString();
    }

    /// <summary>
    /// The invariant culture makes numbers look alike in all mails, whatever the player's language:
    /// 16384 becomes "16,384.00".
    /// </summary>
    private static string FormatNumber(long number) => number.ToString("N", CultureInfo.InvariantCulture);
}
