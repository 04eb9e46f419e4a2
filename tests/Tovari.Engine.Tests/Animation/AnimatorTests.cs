using System.Numerics;

namespace Tovari.Engine.Tests;

public sealed class AnimatorTests : IDisposable
{
    private const float Frame = 0.1f;

    private readonly World world = new();
    private readonly SceneObject it = new("it");
    private readonly AnimationCallRecorder recorder;

    public AnimatorTests()
    {
        TemplateTypes.Register(typeof(AnimatorTests).Assembly);
        recorder = it.AddComponent<AnimationCallRecorder>();
    }

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Runs space-separated actions: "." steps a frame, "+X" sets and "-X" clears a bool, "!X" fires a trigger, "X=2" sets a number, ">X" plays a
    /// state, "e" toggles the animator and "a" the object. Returns the calls of each frame.
    /// </summary>
    /// <param name="plan">The content of the animator file; empty to keep the current one.</param>
    private string Run(string plan, string actions)
    {
        var animator = it.GetComponent<Animator>() ?? it.AddComponent<Animator>();
        if (plan.Length > 0)
            animator.Plan = AnimatorDefinition.Parse($"<Animator>{plan}</Animator>");
        var frames = new List<string>();
        foreach (var action in actions.Split(' '))
        {
            switch (action[0])
            {
                case '.':
                    world.Step(Frame);
                    frames.Add(recorder.TakeCalls());
                    break;
                case '+':
                    animator.SetBool(action[1..], true);
                    break;
                case '-':
                    animator.SetBool(action[1..], false);
                    break;
                case '!':
                    animator.SetTrigger(action[1..]);
                    break;
                case '>':
                    animator.Play(action[1..]);
                    break;
                case 'e':
                    animator.Enabled = !animator.Enabled;
                    break;
                case 'a':
                    it.SetActive(!it.ActiveSelf);
                    break;
                default:
                    var parts = action.Split('=');
                    animator.SetFloat(parts[0], float.Parse(parts[1]));
                    break;
            }
        }
        return string.Join(" | ", frames);
    }

    [Theory]
    // Setting the bool causes only one transition, because the behaviour resets the bool when the next state is entered.
    [InlineData(
        "<bool name='Go'/><HookReporter resets='Go'/>"
        + "<state name='A'><to state='B' when='Go'/></state><state name='B'><to state='C' when='Go'/></state><state name='C'/>",
        ". +Go . . +Go . .", "machine+ A+ | B+ A- |  | C+ B- | ")]
    // after='1' leaves the state at the end of its clip. Playing a state starts an exited machine again.
    [InlineData(
        "<HookReporter updates='true'/><state name='A' length='0.2'><to state='Exit' after='1'/></state>",
        ". . . . >A .", "machine+ A+ | A=0.5 | A=1 A- machine- |  | machine+ A+")]
    // The normalized time continues past 1 even without a loop.
    [InlineData("<HookReporter updates='true'/><state name='A' length='0.1' speed='0.5'/>", ". . . .", "machine+ A+ | A=0.5 | A=1 | A=1.5")]
    // A transition resets the triggers in its condition, even if SetBool has set them. It doesn't reset bools, even if SetTrigger has set them.
    [InlineData(
        "<trigger name='T'/><bool name='Flag'/><state name='A'><HookReporter/><to state='B' when='T'/></state>"
        + "<state name='B'><HookReporter/><to state='A' when='Flag'/></state>",
        ". +T . !Flag . . !T . .", "A+ | B+ A- | A+ B- |  | B+ A- | A+ B-")]
    // Transitions from any state: only triggers can restart the current state.
    [InlineData(
        "<bool name='Heal'/><trigger name='Hit'/><HookReporter/><state name='A'/><state name='B'/><state name='C'/>"
        + "<any><to state='B' when='Heal'/><to state='C' when='Hit'/></any>",
        ". +Heal . +Heal . -Heal !Hit . !Hit .", "machine+ A+ | B+ A- |  | C+ B- | C+ C-")]
    // All conditions must be met. Numbers can be compared.
    [InlineData(
        "<int name='Rarity' value='1'/><bool name='Skip'/><HookReporter/><state name='A'><to state='B' when='Rarity &gt;= 3, !Skip'/>"
        + "<to state='C' when='!Rarity = 1'/></state><state name='B'/><state name='C'/>",
        ". . Rarity=3 .", "machine+ A+ |  | B+ A-")]
    // Disabling an animator keeps its state and parameters. Deactivating its object resets them, but parameters can be set while the object is
    // inactive.
    [InlineData(
        "<bool name='Go'/><bool name='Far'/><HookReporter/><state name='A'><to state='B' when='Go'/></state><state name='B'><to state='C' when='Far'/></state><state name='C'/>",
        ". +Go . e +Far . e . a . a . a . +Go a . .", "machine+ A+ | B+ A- |  | C+ B- |  | machine+ A+ |  | machine+ A+ | B+ A-")]
    // Deactivating the object also resets a disabled animator.
    [InlineData("<bool name='Go'/><HookReporter/><state name='A'><to state='B' when='Go'/></state><state name='B'/>", ". +Go . e a a e . .", "machine+ A+ | B+ A- | machine+ A+ | ")]
    // Calls at the start, in the middle and at the end of a clip happen once per loop, however long a frame is.
    [InlineData("<state name='A' loop='true' length='0.2'><call method='Ring'/><call method='Count' value='7' time='0.2'/></state>", ". . . . .", "ring |  | count7 ring |  | count7 ring")]
    [InlineData("<state name='A' loop='true' length='0.04'><call method='Ring' time='0.03'/></state>", ". . .", " | ring ring | ring ring ring")]
    // Calls at the end of a clip happen even if the state is left at that moment.
    [InlineData("<state name='A' length='0.15'><call method='Ring' time='0.15'/><to state='B' after='1'/></state><state name='B'><HookReporter/></state>", ". . . .", " |  | ring B+ | ")]
    public void Animator_runs_transitions_and_calls_in_the_expected_order(string plan, string actions, string expected)
        => Assert.Equal(expected, Run(plan.Replace('\'', '"'), actions));

    [Theory]
    [InlineData("A+")]
    [InlineData("ring")]
    [InlineData("A-")]
    [InlineData("A=1")]
    public void Deactivating_or_destroying_the_object_in_a_hook_stops_further_calls(string moment)
    {
        const string plan = """
            <HookReporter updates="true"/><HookReporter mark="second" updates="true"/>
            <state name="A" length="0.1"><call method="Ring"/><call method="Ring"/><to state="Exit" after="1"/></state>
            """;
        foreach (var close in new Action[] { () => it.SetActive(false), () => Scene.Destroy(it) })
        {
            recorder.RunInCall = word =>
            {
                if (word == moment)
                    close();
            };
            Assert.EndsWith(moment, Run(plan, ". .").Trim(' ', '|'));
            it.SetActive(true);
        }
    }

    [Fact]
    public void CurrentState_is_the_new_state_immediately_after_Play()
    {
        Run("<state name=\"A\" length=\"3\"/><state name=\"B\" length=\"2\" speed=\"4\"/>", ". .");
        var animator = it.GetComponent<Animator>()!;
        animator.Play("Base Layer.B", 0.5f);

        var state = animator.CurrentState;
        Assert.Equal((0.5f, 0.5f), (state.Length, state.NormalizedTime));
        Assert.Equal((Animator.GetStateHash("B"), Animator.GetStateHash("Base Layer.B")), (state.NameHash, state.FullNameHash));
        world.Step(Frame);
        animator.SkipToEnd();
        Assert.Equal(1, animator.CurrentState.NormalizedTime);
        animator.Play("Nowhere");
        Assert.True(animator.CurrentState.HasName("B"));
    }

    [Fact]
    public void Unknown_parameters_and_states_are_logged_only_once()
    {
        var remarks = new List<string>();
        DebugLog.Received += Note;
        Run("<state name=\"A\"/>", "+Heal . +Heal !Heal . >B >B .");
        DebugLog.Received -= Note;
        Assert.Equal(["animator: there is no parameter Heal", "animator: there is no state B"], remarks);

        // Ignores other entries, because background threads of tests that run in parallel can write to this log, too.
        void Note(LogEntry entry)
        {
            if (entry.Text.EndsWith(" Heal", StringComparison.Ordinal) || entry.Text.EndsWith(" B", StringComparison.Ordinal))
                remarks.Add(entry.Text);
        }
    }

    [Fact]
    public void Clips_animate_fields_of_the_object_and_its_descendants()
    {
        var child = new SceneObject("Panel", it.Transform).AddComponent<AnimationCallRecorder>();
        var deep = new SceneObject("Star", child.Transform);
        deep.SetActive(false);
        Run(
            """
            <state name="A" length="0.4">
              <move at="Panel" pos.x="0:0 ~0.4:8" scale="0:1 ~0.2:2" glow="0:1 =0.3:5" tint="0:ff0000 ~0.4:0000ff" word="0.1:'two words' 0.3:three"/>
              <move at="Panel/Star" active="0.2:true"/>
              <move rot.z="0:0 ~0.4:40" AnimationCallRecorder.Tint.A="0.5"/>
            </state>
            """, ". . .");
        Assert.Equal((4f, new Vector3(2), 1f, "two words"), (child.Transform.LocalPosition.X, child.Transform.LocalScale, child.Glow, child.Word));
        Assert.Equal((0.5f, 0f, 0.5f), (child.Tint.R, child.Tint.G, child.Tint.B));
        Assert.True(deep.ActiveInHierarchy);
        Assert.Equal((20f, 0.5f), (MathF.Round(it.Transform.LocalEulerAngles.Z, 3), recorder.Tint.A));

        Run("", ". . .");
        Assert.Equal((8f, 5f, "three"), (child.Transform.LocalPosition.X, child.Glow, child.Word));
        // A clip that has ended no longer sets its fields.
        child.Glow = 9;
        world.Step(Frame);
        Assert.Equal(9, child.Glow);
    }

    [Fact]
    public void Animator_activated_by_a_clip_starts_in_the_same_frame()
    {
        var card = new SceneObject("Card", it.Transform);
        card.SetActive(false);
        card.AddComponent<Animator>().Plan = AnimatorDefinition.Parse("""<Animator><state name="A" length="0.4"><move scale="0:0.2 0.4:1"/></state></Animator>""");
        recorder.RunInCall = _ => card.SetActive(true);
        Run("""<state name="A"><call method="Ring"/></state>""", ".");
        Assert.Equal(new Vector3(0.2f), card.Transform.LocalScale);
    }

    [Fact]
    public void Reenabling_an_animator_within_a_frame_does_not_advance_it_twice()
    {
        var animator = it.AddComponent<Animator>();
        recorder.RunInCall = _ => (animator.Enabled, animator.Enabled) = (false, true);
        Run("<state name='A' length='1'><call method='Ring' time='0.1'/></state>", ". .");
        Assert.Equal(0.1f, animator.CurrentState.NormalizedTime, 4);
    }

    [Fact]
    public void Animators_stop_at_time_scale_0_unless_they_ignore_it()
    {
        Run("<state name=\"A\" length=\"1\"/>", ".");
        var animator = it.GetComponent<Animator>()!;
        Time.Scale = 0;
        world.Step(Frame);
        Assert.Equal(0, animator.CurrentState.NormalizedTime);
        (animator.IgnoreTimeScale, animator.Speed) = (true, 2);
        world.Step(Frame);
        Assert.Equal(0.2f, animator.CurrentState.NormalizedTime, 4);
    }

    [Fact]
    public void All_mistakes_in_an_animator_definition_are_reported_with_their_lines()
    {
        var error = Assert.Throws<ContentException>(() => AnimatorDefinition.Parse(
            """
            <Animator>
              <state name="A">
                <move pos="0:0,0 what"/>
                <to state="B" when="Go"/>
              </state>
              <state name="A" clip="None"/>
              <Nobody/>
            </Animator>
            """, "Open.animator.xml"));
        Assert.Equal([3, 4, 4, 6, 6, 7], error.Mistakes.Select(m => m.Place.Line).Order());
        Assert.All(error.Mistakes, m => Assert.StartsWith("Open.animator.xml(", m.ToString()));
    }
}
