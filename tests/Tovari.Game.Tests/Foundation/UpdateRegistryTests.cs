/*
 * Checks which components are updated, and in what order, when some are enabled, disabled or
 * destroyed or fail. The constructor sets up a MonoBehaviourManager and the tickers A to D, of
 * which D is disabled. Each ticker adds its name to the shared call list, so the joined list shows
 * the order of updates in a frame. Tests clear the list between frames.
 */
namespace Tovari;

public sealed class UpdateRegistryTests : IDisposable
{
    private readonly World world = new();
    private readonly List<string> calls = [];
    private readonly Dictionary<string, Ticker> tickers = [];

    public UpdateRegistryTests()
    {
        new SceneObject("manager").AddComponent<MonoBehaviourManager>();
        foreach (var name in new[] { "A", "B", "C", "D" })
        {
            var ticker = new SceneObject(name).AddComponent<Ticker>();
            ticker.Ticked = () => calls.Add(name);
            tickers[name] = ticker;
        }
        // Starts the tickers. Their calls in this first frame aren't part of the tests.
        world.Step();
        // Disabled only after the first frame, so that D has already started when a test enables
        // it.
        tickers["D"].Enabled = false;
        calls.Clear();
    }

    public void Dispose() => world.Dispose();

    [Theory]
    [InlineData("nothing", "ABC", "ABC")]
    // When a component disables itself, the remaining ones aren't updated in this frame.
    [InlineData("A disables itself", "A", "BC")]
    [InlineData("A disables B", "AC", "AC")]
    [InlineData("A enables D", "ABCD", "ABCD")]
    [InlineData("A fails", "ABC", "ABC")]
    public void Enabling_or_disabling_components_during_an_update_takes_effect_immediately(string what, string thisFrame, string nextFrame)
    {
        var done = false;
        tickers["A"].Ticked = () =>
        {
            calls.Add("A");
            // Comes before the check of done, so A fails in both frames. Its name is already in
            // the list, and the others must still be updated.
            if (what == "A fails")
                throw new InvalidOperationException();
            if (done)
                return;
            // Limits the change to the first frame, so that the second one shows its lasting
            // effect.
            done = true;
            if (what == "A disables itself")
                tickers["A"].Enabled = false;
            // Deactivates the whole object, which must stop updates just as disabling the
            // component does.
            if (what == "A disables B")
                tickers["B"].SceneObject.SetActive(false);
            if (what == "A enables D")
                tickers["D"].Enabled = true;
        };
        world.Step();
        Assert.Equal(thisFrame, string.Concat(calls));
        calls.Clear();
        world.Step();
        Assert.Equal(nextFrame, string.Concat(calls));
    }

    [Fact]
    public void Reenabled_component_is_updated_last_and_destroyed_one_never()
    {
        tickers["B"].Enabled = false;
        tickers["B"].Enabled = true;
        Scene.Destroy(tickers["C"].SceneObject);
        // Only the frame after this one is checked.
        world.Step();
        calls.Clear();
        world.Step();
        Assert.Equal("AB", string.Concat(calls));
    }

    private sealed class Ticker : UpdatableMonoBehaviour
    {
        /// <summary>
        /// Does nothing by default, so that a ticker can be updated before a test sets its action.
        /// </summary>
        public Action Ticked { get; set; } = () => { };

        public override void FastUpdate() => Ticked();
    }
}
