/*
 * Tests how single clips are played by name: forwards, backwards, in a loop and with callbacks at
 * their end. The constructor gives one object a recorder, a disabled animator that holds the
 * clips, and the player that finds them there. Tests start a clip, step the world in fixed frames,
 * then check the fields that the clip set on the recorder or the callbacks that ran.
 */
namespace Tovari.Engine.Tests;

public sealed class ClipPlayerTests : IDisposable
{
    private readonly World world = new();
    private readonly SceneObject it = new("it");
    private readonly AnimationCallRecorder recorder;
    private readonly ClipPlayer player;
    private readonly List<string> executedCallbacks = [];

    public ClipPlayerTests()
    {
        recorder = it.AddComponent<AnimationCallRecorder>();
        var animator = it.AddComponent<Animator>();
        animator.Plan = AnimatorDefinition.Parse(
            """
            <Animator>
              <clip name="Open"><move glow="0:2 ~1:12"/><call method="Ring" time="0.35"/></clip>
              <clip name="Blink" length="0.2"><move word="0:on 0.1:off"/></clip>
            </Animator>
            """);
        animator.Enabled = false;
        player = ClipPlayer.GetOrAdd(it);
    }

    public void Dispose() => world.Dispose();

    /// <summary>
    /// The first frame after a start only shows the start position, so six frames advance Open by
    /// 0.5 s and its glow from 2 to 7.
    /// </summary>
    private void Step(int frames)
    {
        for (var i = 0; i < frames; i++)
            world.Step(0.1f);
    }

    [Fact]
    public void Reversing_a_clip_continues_from_its_position_without_the_old_callback()
    {
        player.Play("Open", () => executedCallbacks.Add("open"));
        Assert.Equal(2, recorder.Glow);
        Step(6);
        Assert.Equal((7f, "ring"), (recorder.Glow, recorder.TakeCalls()));

        player.PlayBackwards("Open", () => executedCallbacks.Add("closed"));
        // Two of these three frames advance: 0.5 s - 0.2 s = 0.3 s, so the glow is 2 + 10 * 0.3 =
        // 5.
        Step(3);
        Assert.Equal((5f, true), (MathF.Round(recorder.Glow, 3), player.IsPlaying));
        Step(10);
        Assert.Equal((2f, false), (recorder.Glow, player.IsPlaying));
        Assert.Equal(["closed"], executedCallbacks);

        // The clip has ended at its start, so playing it backwards again jumps to its end.
        player.PlayBackwards("Open");
        Assert.Equal(12, recorder.Glow);
    }

    [Fact]
    public void The_callback_at_the_end_runs_once_and_can_start_another_clip()
    {
        player.Play("Blink", () =>
        {
            executedCallbacks.Add("first");
            // An unknown clip still runs its callback, so code that waits for it can continue.
            player.Play("Nowhere", () => executedCallbacks.Add("second"));
        });
        Step(8);
        Assert.Equal(["first", "second"], executedCallbacks);
    }

    [Fact]
    public void A_clip_set_on_the_player_starts_automatically_and_can_loop()
    {
        var other = new SceneObject("other");
        other.SetActive(false);
        var words = other.AddComponent<AnimationCallRecorder>();
        var loop = other.AddComponent<ClipPlayer>();
        (loop.Plan, loop.Clip, loop.Wrap) = (player.Plan, "Blink", ClipWrap.Loop);
        other.SetActive(true);
        var seen = "";
        for (var i = 0; i < 6; i++)
        {
            Step(1);
            seen += words.Word + " ";
        }
        Assert.Equal("on off on off on off ", seen);

        Step(1);
        // The seventh frame showed "on", so a clip that merely continued would now show "off".
        other.SetActive(false);
        other.SetActive(true);
        Step(1);
        Assert.Equal("on", words.Word);
    }
}
