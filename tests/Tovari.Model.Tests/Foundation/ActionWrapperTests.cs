/*
 * Checks which handler a removal takes, when changes made during a call apply, what disabling does
 * and whether concurrent updates survive. Handlers write to the calls list, so the assertions see
 * both which ones ran and in what order. xUnit creates a new instance for each test, so that list
 * starts empty.
 */
namespace Tovari;

public class ActionWrapperTests
{
    private readonly List<string> calls = [];

    [Fact]
    public void Removing_a_handler_added_twice_removes_the_last_one()
    {
        ActionWrapper? list = null;
        list += A;
        list += B;
        list += A;
        list -= A;
        // This lambda equals no added handler, so removing it must leave the list as it is.
        list -= () => calls.Add("never added");
        list.Execute();
        Assert.Equal(["A", "B"], calls);
    }

    [Fact]
    public void Handler_changes_during_a_call_take_effect_from_the_next_call()
    {
        var list = new ActionWrapper<int>();
        void Once(int _)
        {
            calls.Add("once");
            list -= Once;
            list += RecordAddedCall;
        }

        void RecordAddedCall(int _) => calls.Add("added");
        list += Once;
        list += _ => calls.Add("rest");
        // A call works through the handlers present at its start: Once has already swapped itself
        // for RecordAddedCall, yet "added" appears only in the second call.
        list.Execute(1);
        Assert.Equal(["once", "rest"], calls);
        calls.Clear();
        list.Execute(1);
        Assert.Equal(["rest", "added"], calls);
    }

    [Fact]
    public void A_disabled_handler_list_calls_nothing_even_through_its_base_type()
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
    public void Concurrent_handler_changes_are_not_lost()
    {
        var list = new ActionWrapper() + A;
        var stop = false;
        // Constantly replaces a handler by an equal one, while the test's own thread adds and removes another.
        var other = new Thread(() =>
        {
            // The result can be discarded because the operators change list itself.
            while (!Volatile.Read(ref stop))
                _ = list - A + A;
        });
        other.Start();
        for (var i = 0; i < 200000 && list.Action.GetActionCount() < 5; i++)
            _ = list + B - B;
        Volatile.Write(ref stop, true);
        other.Join();
        // Both threads undo each of their changes, so a count other than 2 means that an update
        // was lost.
        Assert.Equal(2, list.Action.GetActionCount());
    }

    [Fact]
    public void Unregistering_twice_removes_only_one_handler()
    {
        var list = new ActionWrapper();
        var first = new EventRegistrationState<ActionWrapper, Action>(list, A);
        _ = new EventRegistrationState<ActionWrapper, Action>(list, A);
        first.Unregister();
        // Both registrations hold the same handler, so a repeated removal here would take the
        // other one's A.
        first.Unregister();
        list.Execute();
        Assert.Equal(["A"], calls);
    }

    private void A() => calls.Add("A");

    private void B() => calls.Add("B");
}
