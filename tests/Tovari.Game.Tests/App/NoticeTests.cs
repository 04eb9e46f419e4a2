/*
 * Checks which notifications the game schedules and cancels, by replacing the device with a fake
 * that writes each call down as text. Upgrades take their IDs from a sequence stored with the
 * player, while the comeback reminder and the one about full attempts use the fixed IDs 1 and 2.
 * The tests start upgrades, payments or reminders through the game's own actions, step the world
 * where needed and then compare the recorded calls in order.
 */
using Velmora;

namespace Tovari;

/// <summary>Tests notifications that the device shows even if the game isn't running.</summary>
[Collection("Shared state")]
public sealed class NoticeTests : SessionTest
{
    private readonly FakeNoticeDevice noticeDevice = new();

    /// <summary>
    /// This body runs after the base constructor, so calls made during its setup are not recorded.
    /// </summary>
    public NoticeTests() => LocalNotificationUtilities.Device = noticeDevice;

    [Fact]
    public void Notification_for_an_upgrade_has_its_duration_and_a_unique_id()
    {
        var player = Player.Instance!;
        var castle = player.Field!.Castle!;
        var first = player.AlertIdAllocator.AlertSequence;
        // The calls run from left to right, and each takes the next ID even though the building is
        // the same.
        Assert.Equal((first, first + 1), (LocalNotificationUtilities.TryRegister(castle), LocalNotificationUtilities.TryRegister(castle)));
        var seconds = (int)MapElementExtensions.GetTotalBuildTime(castle.GetUpgradeMaster()!).TotalSeconds;
        Assert.Equal([$"{first} 城の改良が終わりました。 {seconds}", $"{first + 1} 城の改良が終わりました。 {seconds}"], noticeDevice.Calls);

        session.IsIgnoreUserPushNotification = true;
        // A suppressed notification returns 0 and uses up no ID, so the sequence stays at first +
        // 2.
        Assert.Equal((0, first + 2), (LocalNotificationUtilities.TryRegister(castle), player.AlertIdAllocator.AlertSequence));
    }

    [Fact]
    public void Notification_is_cancelled_when_the_upgrade_ends_or_is_cancelled()
    {
        WaitUntil(static () => !Loader.IsLoading);
        var (player, view) = (Player.Instance!, session.FieldComponent!);
        var first = player.AlertIdAllocator.AlertSequence;
        // Clearing an obstacle schedules no notification.
        var obstacle = player.Field.MapElements.OfType<Obstacle>().First();
        MapElementComponent.ConfirmUpgrade([view.GetMapElementComponent(obstacle)!]);
        Assert.True(obstacle.GetRemainingBuildTime() > TimeSpan.Zero);
        Assert.Equal(0, LocalNotificationUtilities.TryRegister(obstacle));
        Assert.Empty(noticeDevice.Calls);
        obstacle.InstantlyComplete(checkCompletion: true);

        // StartUpgrade schedules the notification. Cancelling and completing must both withdraw
        // exactly the ID that was scheduled, and the next upgrade gets a new one.
        StartUpgrade().CancelBuild();
        Step(0.2f);
        StartUpgrade().InstantlyComplete(checkCompletion: true);
        Step(0.2f);
        // This only places the new building. Its construction, and with it the third notification,
        // starts with the purchase below.
        view.TryBuildMapElement(MapElementMasterGetter.Get((int)VKBuildingType.GoldMine, player.Field.MapElementMasterType));
        Step(0.2f);
        PurchaseBuildingHoverButtonUIAction.PurchaseBuilding(Assert.Single(view.SelectedMapElements), null);
        // Scheduled entries are reduced to their ID, since texts and durations differ between the
        // buildings.
        Assert.Equal([$"{first}", $"cancel {first}", $"{first + 1}", $"cancel {first + 1}", $"{first + 2}"],
            noticeDevice.Calls.Select(static notice => notice.StartsWith("cancel") ? notice : notice.Split(' ')[0]));
        // The sequence is saved with the player, so a later session continues at first + 3 and
        // does not reuse an ID.
        session.SaveUser(player);
        Assert.Equal(first + 3, session.LoadUser().AlertIdAllocator.AlertSequence);
    }

    [Fact]
    public void Shortening_an_upgrade_with_tickets_moves_its_notification_forward()
    {
        WaitUntil(static () => !Loader.IsLoading);
        var storage = StartUpgrade();
        // A negative value lengthens the construction by five hours, so that time is still left
        // after the tickets are used and the notification has to move instead of disappearing.
        storage.ShortcutBuildingTime(TimeSpan.FromHours(-5), false);
        Player.Instance!.ItemBox.AddItem(ItemBox.CategoryType.ConstructionTimeTicket, 82000001, 2, ResourceChangeReason.CHEAT);
        new FinishUpgradeUIAction(storage).Perform();
        Step(0.5f);
        Click<FinishUpgradeUIView>("OkButton");
        // The ID is the first word and the delay the last. Whatever stands between them is
        // ignored.
        var (number, seconds) = noticeDevice.Calls[^1].Split(' ') is [var id, .., var delay] ? (int.Parse(id), int.Parse(delay)) : default;
        // Two calls are the one from the start of the upgrade and the one that moves it, with no
        // cancellation between them.
        Assert.Equal((2, storage.BuildAlertId), (noticeDevice.Calls.Count, number));
        // The tolerance covers the game time that passes between scheduling and this check.
        Assert.InRange(seconds - storage.GetRemainingBuildTime().TotalSeconds, -5, 5);
    }

    [Fact]
    public void Comeback_reminder_is_postponed_by_a_week_but_not_twice_in_ten_minutes()
    {
        // The session called this method less than ten minutes ago, so this call does nothing.
        LocalNotificationUtilities.TryRegisterComebackAlert();
        Assert.Empty(noticeDevice.Calls);

        // A new world has no record of the earlier call, so the ten-minute limit does not apply to
        // its first call. The device has to be set again there.
        using (new World())
        {
            LocalNotificationUtilities.Device = noticeDevice;
            new SceneObject("Session") { Tag = "GameLogic" }.AddComponent<IdleSession>();
            LocalNotificationUtilities.TryRegisterComebackAlert();
            LocalNotificationUtilities.TryRegisterComebackAlert();
        }
        // The inner world had become the current one. The session's world must be current again
        // for the code that follows, including the cleanup.
        World.SetCurrent(World);
        // The first call cancels ID 1 before scheduling it again, and the second adds nothing.
        Assert.Equal(("cancel 1", 2), (noticeDevice.Calls[0], noticeDevice.Calls.Count));
        Assert.EndsWith($" {TimeSpan.FromDays(7).TotalSeconds}", noticeDevice.Calls[1]);
    }

    [Theory]
    [InlineData(4, true)]
    [InlineData(2, false)]
    public void Notification_about_full_attempts_is_omitted_if_the_event_ends_before(int daysLeft, bool isScheduled)
    {
        Master<ScoreEventStoryChapter>.Add(daysLeft, new() { Id = daysLeft, EndDate = TimeService.GetCurrentServerTime().AddDays(daysLeft) });
        var eventPlayer = new ScoreEventPlayer(1, daysLeft);
        // The attempts are emptied, so the refill time decides. It must end before the event does:
        // four days are enough, two are not. The old notification is cancelled in both cases.
        eventPlayer.ChallengeResource.UpdateTimer(FixedPoint.Create(86400));
        eventPlayer.ChallengeResource.Clear();
        LocalNotificationUtilities.TryRegisterScoreEventResourceMax(eventPlayer);
        Assert.Equal(isScheduled, noticeDevice.Calls.Exists(static notice => notice.StartsWith("2 挑戦権")));
        Assert.Contains("cancel 2", noticeDevice.Calls);
    }

    [Fact]
    public void Each_payment_for_a_course_postpones_the_notification_about_full_attempts()
    {
        var eventPlayer = Player.Instance!.GetScoreEvent(3001);
        PayForCourse(isContinue: false);
        eventPlayer.CurrentCourseResult!.MarkAsAbandoned();
        PayForCourse(isContinue: true);
        var seconds = noticeDevice.Calls.Where(static notice => notice.StartsWith("2 挑戦権")).Select(static notice => int.Parse(notice.Split(' ')[^1]));
        // Each payment moves the full refill about eight hours further away. Rounding to hours
        // hides the seconds that pass while the windows open.
        Assert.Equal([8, 16], seconds.Select(static span => Math.Round(span / 3600.0)));

        void PayForCourse(bool isContinue)
        {
            ScoreEventPayCostPopupAction.CreateAndPerform(eventPlayer, ScoreEventCourseRank.C, isContinue, null);
            Step(0.5f);
            Click<ScoreEventPayCostPopupView>("OkButton");
            Step(0.5f);
        }
    }

    /// <summary>
    /// Fills the resource that the upgrade costs and confirms the upgrade through the normal
    /// command. The building is looked up again by position, because the object on the field may
    /// have been exchanged.
    /// </summary>
    private MapElement StartUpgrade()
    {
        var player = Player.Instance!;
        var storage = player.Field.GetBuildingByBuildingType(VKBuildingType.GoldStorage)!;
        player.Resources.GetResourceByType(storage.GetUpgradeMaster()!.CostType)!.ForceMax();
        MapElementComponent.ConfirmUpgrade([session.FieldComponent!.GetMapElementComponent(storage)!]);
        return player.Field.GetMapElement(storage.MapPosition)!;
    }

    /// <summary>
    /// Records calls in order as "id body seconds" or "cancel id". The tests split these texts at
    /// spaces, so a change of format affects them.
    /// </summary>
    private sealed class FakeNoticeDevice : INoticeDevice
    {
        public List<string> Calls { get; } = [];

        public void Schedule(int id, string body, int seconds) => Calls.Add($"{id} {body} {seconds}");

        public void Cancel(int id) => Calls.Add($"cancel {id}");

        public void CancelAll() => Calls.Add("cancel all");
    }
}
