namespace Tovari;

public class ActionWrapperTests
{
    private readonly List<string> calls = [];

    [Fact]
    public void The_equal_handler_added_last_is_removed_first()
    {
        ActionWrapper? list = null;
        list += A;
        list += B;
        list += A;
        list -= A;
        list -= () => calls.Add("never added");
        list.Execute();
        Assert.Equal(["A", "B"], calls);
    }

    [Fact]
    public void A_change_during_a_firing_counts_from_the_next_one()
    {
        var list = new ActionWrapper<int>();
        void Once(int _)
        {
            calls.Add("once");
            list -= Once;
            list += Added;
        }

        void Added(int _) => calls.Add("added");
        list += Once;
        list += _ => calls.Add("rest");
        list.Execute(1);
        Assert.Equal(["once", "rest"], calls);
        calls.Clear();
        list.Execute(1);
        Assert.Equal(["rest", "added"], calls);
    }

    [Fact]
    public void A_list_that_is_switched_off_stays_silent_under_any_type()
    {
        AvertibleActionWrapper<bool>? list = null;
        list += _ => calls.Add("fired");
        list.IsEnable = false;
        list.Execute(true);
        ((ActionWrapper<bool>)list).Execute(true);
        Assert.Empty(calls);
        list.IsEnable = true;
        list.Execute(true);
        Assert.Equal(["fired"], calls);
    }

    [Fact]
    public void No_change_is_lost_between_threads()
    {
        var list = new ActionWrapper() + A;
        var stop = false;
        // Constantly replaces the handlers with equal ones, while the test's own thread adds and removes others.
        var other = new Thread(() =>
        {
            while (!Volatile.Read(ref stop))
                _ = list - A + A;
        });
        other.Start();
        for (var i = 0; i < 200000 && list.Action.GetActionCount() < 5; i++)
            _ = list + B - B;
        Volatile.Write(ref stop, true);
        other.Join();
        Assert.Equal(2, list.Action.GetActionCount());
    }

    [Fact]
    public void A_registration_is_undone_once()
    {
        var list = new ActionWrapper();
        var first = new EventRegistrationState<ActionWrapper, Action>(list, A);
        _ = new EventRegistrationState<ActionWrapper, Action>(list, A);
        first.Unregister();
        first.Unregister();
        list.Execute();
        Assert.Equal(["A"], calls);
    }

    private void A() => calls.Add("A");

    private void B() => calls.Add("B");
}
