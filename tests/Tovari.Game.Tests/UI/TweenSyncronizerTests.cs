/*
 * Checks that pulsing tweens of one group share a phase, whichever of them starts, stops or
 * restarts first. AddGlow builds a widget with a disabled tween, which PlaySync starts and Stop
 * resets, while ShowSign copies a sign out of a real screen template. The tests let time pass
 * between the starts, so that tweens running independently would show different values.
 */
namespace Tovari;

public sealed class TweenSyncronizerTests : UITest
{
    [Fact]
    public void Glow_continues_without_a_jump_when_the_first_card_of_the_group_stops_glowing()
    {
        var (first, second) = (AddGlow(), AddGlow());
        first.PlaySync();
        Step(0.6f);
        second.PlaySync();
        Step(0.3f);
        // On a linear ramp, an independent second tween would be near 0.3 / 0.7 = 0.43, while the
        // first, already on its way back, is near 0.71.
        Assert.Equal(first.Value, second.Value, 0.1f);
        var before = second.Value;
        first.Stop();
        World.Step(0.01f);
        Assert.Equal(before, second.Value, 0.05f);
        first.PlaySync();
        World.Step(0.01f);
        Assert.Equal(second.Value, first.Value, 0.05f);
    }

    [Fact]
    public void Glow_starts_dark_again_after_a_stop()
    {
        var glow = AddGlow();
        glow.PlaySync();
        Step(0.6f);
        glow.Stop();
        Assert.Equal(0, glow.Value);
        glow.PlaySync();
        // A phase kept from before the stop would show a bright value here.
        World.Step(0.01f);
        Assert.Equal(0, glow.Value, 0.05f);
    }

    [Fact]
    public void Signs_of_ready_cards_and_generals_pulse_in_step()
    {
        var card = ShowSign(GUITemplatePaths.CARD_SELECT_ITEM, "ReadyArrow");
        Step(0.5f);
        var general = ShowSign(GUITemplatePaths.BATTLE_MAIN_SCREEN, "Lit");
        Step(0.35f);
        Assert.Equal(card.Value, general.Value, 0.1f);
    }

    /// <summary>Shows a copy of the sign for a usable skill, because the sign itself is only visible in a battle.</summary>
    private static TweenAlpha ShowSign(string template, string name)
    {
        var sign = Scene.Instantiate(Resources2.LoadAndInstantiatePrefab(template).FindInChildren(name, includeInactive: true)!);
        sign.SetActive(true);
        return sign.GetComponentInChildren<TweenAlpha>()!;
    }

    private static AlphaTweenSyncComponent AddGlow()
    {
        var it = new SceneObject("Glow");
        it.AddComponent<Widget>();
        return (AlphaTweenSyncComponent)it.AddComponent(new AlphaTweenSyncComponent
        {
            SyncGroup = TweenSyncronizeGroup.SkillGauges, From = 0, To = 1, Duration = 0.7f, Loop = TweenLoop.PingPong, Enabled = false,
        });
    }
}
