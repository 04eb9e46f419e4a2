/*
 * Checks what the client reports: queued uploads, recorded errors, support mails, logs kept on
 * disk and statistics about screen changes. The tests share the global settings, in which the
 * network is switched on for each test and off again afterwards. Uploads advance only while the
 * world is stepped, and a future that is already complete stands for the server's reply.
 */
namespace Tovari;

/// <summary>Tests the logs and statistics that the client sends to the server, and the emails that it prepares for the support team.</summary>
[Collection("Shared state")]
public sealed class UploadTests : IDisposable
{
    private readonly World world = new();
    private readonly VokSettings settings;

    public UploadTests()
    {
        TemplateNames.Register();
        world.Module<AssetStore>().AddPacksFromFolder(Path.Combine(AppContext.BaseDirectory, "content"));
        settings = GameEnvironment.GetVokSettings();
        settings.UseNetWork = true;
        // Logs left on disk by an earlier test would otherwise be loaded together with those of
        // this one.
        FileUtils.DeleteFiles(GameLogicComponent.sendLogFilenames);
        new SceneObject("Session") { Tag = "GameLogic" }.AddComponent<IdleSession>();
    }

    public void Dispose()
    {
        settings.UseNetWork = false;
        world.Dispose();
    }

    [Fact]
    public void An_upload_is_tried_again_until_the_server_has_it()
    {
        var (queue, tries, log) = (ClientLogManager.GetSenderComponent(), 0, new List<string>());
        // The first three tries fail in different ways: no future, an exception from the call
        // itself, and a future that carries an exception. Only the fourth succeeds.
        queue.Send(_ => ++tries switch { 1 => null, 2 => throw new IOException(), 3 => new CompletedFuture(new IOException()), _ => new CompletedFuture(null) }, () => log.Add("first"));
        queue.Send(static _ => new CompletedFuture(null), () => log.Add("second"));
        // Three tries fit into nine seconds because the queue waits between them. The second
        // upload would succeed at once, but it has to wait behind the first.
        Step(9);
        Assert.Equal((3, 0), (tries, log.Count));
        Step(3);
        Assert.Equal((4, "first second"), (tries, string.Join(' ', log)));
    }

    [Fact]
    public void Error_is_recorded_once_with_its_stack_and_warnings_are_ignored()
    {
        var recorder = ClientLogManager.GetRecorder();
        // Removes entries recorded before this test.
        recorder.GetAndClearLog();
        // The warning is dropped and the repeated exception is recorded once. The error has
        // another text, "broken True", and so counts as a new entry.
        foreach (var kind in (ReadOnlySpan<LogKind>)[LogKind.Warning, LogKind.Exception, LogKind.Exception, LogKind.Error])
            ClientLogManager.ProcessException("broken " + (kind == LogKind.Error), "at Castle", kind);
        Assert.Equal(["!!E!! broken False\nat Castle", "!!E!! broken True\nat Castle"], recorder.GetAndClearLog().Select(static log => $"{log.Priority} {log.Message}".ReplaceLineEndings("\n")));
    }

    [Fact]
    public void Support_mail_contains_player_id_and_device_information()
    {
        var unknown = ApplicationUtils.CreateInquiry(null, null);
        Assert.DoesNotContain("【プレイヤー", unknown);
        foreach (var line in (ReadOnlySpan<string>)["アプリバージョン", "OS", "デバイス名", "ストレージ空き容量", "画面解像度", "CPU", "論理コア数", "システムメモリ"])
            Assert.Matches($"\n【{line}】：.", unknown);

        // The certification also holds the hash, which must not get into a mail that the player
        // sends.
        var mail = ApplicationUtils.CreateInquiry(null, new UserCertification { UserId = 7, Hash = "secret" });
        Assert.Contains($"\n【プレイヤーID】：{UIUtils.GetDisplayUserId(7)}\n【アプリバージョン】", mail.ReplaceLineEndings("\n"));
        Assert.DoesNotContain("secret", mail);
        // A refund request contains the player's ID and the refund code.
        Assert.Contains($"\n【プレイヤーID】：{UIUtils.GetDisplayUserId(7)}\n【払い戻しコード】：AB-12\n【アプリバージョン】", ApplicationUtils.CreateRepaymentRequest(7, "AB-12").ReplaceLineEndings("\n"));
        // Special characters are escaped, so that mail programs receive the complete text.
        var address = new Uri(ApplicationUtils.CreateMailtoUrl("件名 & ?", mail));
        // The body starts six characters after the start of "&body=". An unescaped & in the
        // subject or text would cut it off or shift it.
        Assert.Equal(mail, Uri.UnescapeDataString(address.Query[(address.Query.IndexOf("&body=", StringComparison.Ordinal) + 6)..]));
    }

    [Fact]
    public void Uploads_are_dropped_while_the_network_is_disabled()
    {
        settings.UseNetWork = false;
        // The callback would throw if it were called. The upload must also not stay in the queue,
        // where it would hold up the one sent after the network is back.
        ClientLogManager.GetSenderComponent().Send(static _ => throw new InvalidOperationException("sent"), static () => { });
        Step(1);
        settings.UseNetWork = true;
        var isSent = false;
        ClientLogManager.GetSenderComponent().Send(static _ => new CompletedFuture(null), () => isSent = true);
        Step(1);
        Assert.True(isSent);
    }

    [Fact]
    public void Logs_are_kept_in_a_file_until_they_are_delivered()
    {
        // The world is not stepped in this test, so the log stays undelivered, as if the game had
        // ended right after saving.
        new ClientLogSender(ClientLogManager.GetSenderComponent()).Send([new ClientLog { Message = "one" }]);
        Assert.True(FileUtils.Exists(GameLogicComponent.sendLogFilenames[0]));
        // The next run loads the logs that weren't delivered and saves them together with its own.
        var next = new ClientLogSender(ClientLogManager.GetSenderComponent());
        next.Load();
        next.Send([new ClientLog { Message = "two" }]);
        var savedLogs = SerializeUtils.GetObject<ClientLog[]>(FileUtils.LoadLatestFile(GameLogicComponent.sendLogFilenames)!);
        Assert.Equal(["one", "two"], savedLogs!.Select(static log => log.Message));
    }

    [Fact]
    public void Server_settings_determine_which_screen_changes_are_reported()
    {
        var statistics = MoveSceneKPIManager.Instance;
        var events = new List<string>();
        statistics.EventRecorded += log => events.Add($"{log.BeforeView}>{log.AfterView}:{log.Operation}");
        VisitScreens();
        Assert.Empty(events);

        // The names in the settings match parts of the reported names: "Shop" matches ShopUIView
        // and "Buy" matches BuyButton. Changes to the quest or home view match no trigger and are
        // missing from the result.
        statistics.SetSetting(new MoveSceneKPISetting { Triggers = [new() { AfterView = "Shop" }], Operations = [new() { Operation = "Buy" }] });
        VisitScreens();
        Assert.Equal(["Home>ShopUIView:Open", "ShopUIView>ShopUIView:BuyButton", "QuestUIView>ShopUIView:"], events);

        // Runs the same visit with and without settings. It begins with a cleanup because the
        // previous visit leaves "Home" open.
        void VisitScreens()
        {
            statistics.Cleanup();
            statistics.OnCreateView("Home", null);
            statistics.OnOperation("Open");
            statistics.OnCreateView("ShopUIView", null);
            statistics.OnOperation("BuyButton");
            statistics.OnCreateView("QuestUIView", null);
            // The quests are above the shop, so they stay the current view when the shop is closed.
            statistics.OnDeleteView("ShopUIView");
            // Closing a view is followed by a few frames before the current view is checked.
            Step(0.2f);
            Assert.Equal("QuestUIView", statistics.PeekView());
            statistics.OnDeleteView("QuestUIView");
            Step(0.2f);
            Assert.Equal("Home", statistics.PeekView());
        }
    }

    /// <summary>
    /// Advances in frames of 0.05 seconds, so that timers run as they do in the game. A remainder
    /// counts as a whole frame.
    /// </summary>
    private void Step(float seconds)
    {
        for (; seconds > 0; seconds -= 0.05f)
            world.Step(0.05f);
    }

    /// <summary>
    /// A request that is finished from the start. It succeeded if the error is null.
    /// </summary>
    private sealed class CompletedFuture(Exception? error) : IFunctionFuture<int>
    {
        public int Result => 1;

        public bool IsDone => true;

        public Exception? Exception => error;
    }
}
