/*
 * Checks how a GameLogicComponent hands server notifications to receivers registered by type. One
 * test registers receivers, sends notifications and then unregisters in two ways, while the shared
 * call list records who ran, so later assertions build on the entries of earlier ones.
 */
namespace Tovari;

public sealed class NotificationDispatchTests : IDisposable
{
    private sealed class SpecialNotify : DesyncNotify;

    private readonly World world = new();
    private readonly List<string> calls = [];

    public void Dispose() => world.Dispose();

    [Fact]
    public void Server_notifications_reach_only_the_handlers_of_their_class_in_order()
    {
        var sessionObject = new SceneObject("session");
        // Inactive, so that the session doesn't load anything.
        sessionObject.SetActive(false);
        var session = sessionObject.AddComponent<GameLogicComponent>();
        Action<object> first = _ => calls.Add("first");
        session.RegisterNotificationReceiver(typeof(DesyncNotify), first);
        session.RegisterNotificationReceiver(typeof(DesyncNotify), _ => calls.Add("second"));
        // A receiver may be registered twice and then runs twice per notification.
        session.RegisterNotificationReceiver(typeof(DesyncNotify), first);

        session.ProcessNotificationOnce(new DesyncNotify());
        // The subclass, another type and null add no calls, so a receiver for a base class doesn't
        // get its subclasses.
        session.ProcessNotificationOnce(new SpecialNotify());
        session.ProcessNotificationOnce(new MaintenanceNotify());
        session.ProcessNotificationOnce(null);
        Assert.Equal(["first", "second", "first"], calls);

        // Takes away a single registration, the last one: the order left is first, second.
        session.UnregisterNotificationReceiver(typeof(DesyncNotify), first);
        session.ProcessNotificationOnce(new DesyncNotify());
        Assert.Equal(["first", "second"], calls[3..]);

        // Without a receiver, all those of the type go, so the count stays at 3 + 2 = 5.
        session.UnregisterNotificationReceiver(typeof(DesyncNotify));
        session.ProcessNotificationOnce(new DesyncNotify());
        Assert.Equal(5, calls.Count);
    }
}
