/*
 * Puts a fake Phone behind the static device properties of the notification utilities and checks
 * what the game makes it do: register tokens, follow topics and cancel notices. xUnit builds a new
 * instance for each test, so the constructor installs a new phone every time, while the tests of
 * scheduled notifications also assign LocalNotificationUtilities.Device themselves. Both
 * properties are static, and the shared collection keeps xUnit from running these tests in
 * parallel with others in it.
 */
namespace Tovari;

/// <summary>Tests push notifications and scheduled notifications on a device that supports both.</summary>
[Collection("Shared state")]
public sealed class PushTests : OnlineTest
{
    private readonly Phone phone = new();

    public PushTests() => RemoteNotificationUtilities.Device = phone;

    [Fact]
    public void Each_device_token_is_registered_only_once()
    {
        session.IsFinishedLogin = true;
        RemoteNotificationUtilities.StartPushMessaging();
        RemoteNotificationUtilities.StartPushMessaging();
        // Register hands over the current token at once, so the token is still empty when
        // messaging starts. The repeated "one" and the empty token must send nothing, which leaves
        // two commands, for "one" and "two".
        foreach (var token in (string[])["one", "one", "", "two"])
            phone.ReceiveToken(token);
        Assert.Equal(2, Server.ReceivedCommands.OfType<RegisterDeviceTokenCommand>().Count());
    }

    [Fact]
    public void Push_topics_are_unsubscribed_when_notifications_are_disabled()
    {
        RemoteNotificationUtilities.ApplyTopicsState();
        Assert.Equal(["all"], phone.Topics);
        session.IsIgnoreUserPushNotification = true;
        RemoteNotificationUtilities.ApplyTopicsState();
        Assert.Empty(phone.Topics);
    }

    [Fact]
    public void Disabling_notifications_cancels_the_scheduled_ones()
    {
        LocalNotificationUtilities.Device = phone;
        new UserSettingsUIAction().Perform();
        Step(0.5f);
        GUIViewNGUI.GetFirstView<UserSettingsUIView>()!.OnPushClicked();
        Respond<UpdatePushNotificationSettingCommand>(true);
        Assert.True(phone.AreNoticesCancelled);
    }

    [Fact]
    public void Notifications_and_battle_state_are_reset_for_a_different_account()
    {
        LocalNotificationUtilities.Device = phone;
        GameLogicComponent.SaveUserCertificationFile(new UserCertification { UserId = 7 });
        UnfinishedBattle.StoreOnlineBattleMessage("相手", BattleMode.Multi, null);
        BattleLessons.Load().TryMarkAsSeen(BattleLesson.Skill);
        // The same player with a new credential, as after an account transfer to another device and back.
        GameLogicComponent.SaveUserCertificationFile(new UserCertification { UserId = 7, Hash = "new" });
        // The battle message is left out here because reading it also deletes it, and the final
        // check for null would then prove nothing.
        Assert.Equal((false, BattleLesson.Skill), (phone.AreNoticesCancelled, BattleLessons.Load().Told));
        GameLogicComponent.SaveUserCertificationFile(new UserCertification { UserId = 8 });
        Assert.Equal((true, null, BattleLesson.None), (phone.AreNoticesCancelled, UnfinishedBattle.ReadAndDeleteMessage(), BattleLessons.Load().Told));
        FileUtils.DeleteFiles(GameLogicComponent.GetUserCertificationFilenames());
    }

    private sealed class Phone : IPushDevice, INoticeDevice
    {
        private string token = "";

        /// <summary>
        /// Tells whether CancelAll came after the last Schedule; cancelling a single notice does
        /// not change it.
        /// </summary>
        public bool AreNoticesCancelled { get; private set; }

        public event Action? TokenReceived;

        public HashSet<string> Topics { get; } = [];

        public void ReceiveToken(string newToken)
        {
            // Must be stored before the event is raised, since a handler that calls Register gets
            // this field.
            token = newToken;
            TokenReceived!();
        }

        public void Register(Action<string> onToken, Action<string> onFailure) => onToken(token);

        public void Schedule(int id, string body, int seconds) => AreNoticesCancelled = false;

        public void Cancel(int id)
        {
        }

        public void CancelAll() => AreNoticesCancelled = true;

        public void Subscribe(string topic) => Topics.Add(topic);

        public void Unsubscribe(string topic) => Topics.Remove(topic);
    }
}
