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
        World.Step(0.01f);
        Assert.Equal(0, glow.Value, 0.05f);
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
