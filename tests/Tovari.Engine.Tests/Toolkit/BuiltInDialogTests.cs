/*
 * Checks the stack of dialogs that BuiltInDialog opens above the scene, including their handlers,
 * keys and independence from the state of the scene. Handlers append the dialog's name and the
 * answer to a shared list, so its order shows which dialog was answered when. TapButton finds a
 * button by its text in the front dialog and touches it through that dialog's own camera.
 */
namespace Tovari.Engine.Tests;

public sealed class BuiltInDialogTests : TouchScene
{
    private readonly List<string> answers = [];

    [Fact]
    public void The_last_dialog_is_answered_first()
    {
        // The probe fills the whole window, so a touch that passes through a dialog would be
        // logged.
        AddProbe(Panel, "Behind", 0, 0, 2000, 2000);
        Show("1");
        Show("2");
        TapButton("はい");
        Assert.Equal(["2 True"], answers);
        TapButton("いいえ");
        Assert.Equal(["2 True", "1 False"], answers);
        Assert.False(BuiltInDialog.IsShown);
        Assert.DoesNotContain("Behind down", Log);
        Tap(0, 0);
        Assert.Contains("Behind click", Log);
    }

    [Fact]
    public void A_dialog_works_over_a_broken_scene()
    {
        // The clock, the touch dispatcher, the camera depth, a failed scene load and a component
        // that throws must not keep the dialog from appearing on top and being answered. It is
        // shown before the reload and has to survive it.
        World.Clock.Scale = 0;
        TouchDispatcher.Enabled = false;
        var broken = Add<Broken>();
        Root.Camera!.Depth = 900;
        Assert.Throws<InvalidOperationException>(() => World.LoadScene(static _ => throw new InvalidOperationException("No content")));
        BuiltInDialog.Show("再起動", "つづけられません", "OK", yes => answers.Add($"{yes}"));
        Scene.Reload();
        World.Step();
        Assert.False(broken.Exists());
        TapButton("OK");
        Assert.Equal(["True"], answers);
    }

    [Fact]
    public void The_handler_of_a_dialog_can_open_another_dialog()
    {
        BuiltInDialog.Show("1", "", "OK", _ => Show("2"));
        TapButton("OK");
        Assert.True(BuiltInDialog.IsShown);
        // The second dialog opens while the first is still handling its answer, and must stay open
        // when the first one closes. Escape gives the negative answer.
        PressAndReleaseKey(Key.Escape);
        Assert.Equal(["2 False"], answers);
    }

    [Fact]
    public void Enter_held_while_a_dialog_opens_does_not_confirm_it()
    {
        // The key goes down before the dialog exists. Only a press that follows a release counts
        // as an answer, so neither the held key nor its repeat confirms.
        Devices.PressKey(Key.Enter);
        World.Step();
        Show("1");
        World.Step();
        // The system repeats a key that is held.
        Devices.PressKey(Key.Enter);
        World.Step();
        Assert.Empty(answers);
        Devices.ReleaseKey(Key.Enter);
        World.Step();
        PressAndReleaseKey(Key.Enter);
        Assert.Equal(["1 True"], answers);
    }

    [Fact]
    public void Close_removes_the_front_dialog_without_calling_its_handler()
    {
        Show("1");
        Show("2");
        BuiltInDialog.Close();
        // The first dialog comes to the front again and can still be answered, while "2" never
        // reaches the list.
        TapButton("はい");
        Assert.Equal(["1 True"], answers);
    }

    private void Show(string name) => BuiltInDialog.Show(name, "つづけますか？", "はい", "いいえ", yes => answers.Add($"{name} {yes}"));

    /// <summary>Taps the button with the given text in the foremost dialog.</summary>
    private void TapButton(string text)
    {
        // The step lets a dialog that was just shown be set up before its button is searched.
        // Dialogs can have buttons of the same text, and the last one found belongs to the
        // foremost.
        World.Step();
        var button = World.RootTransforms.SelectMany(r => r.SceneObject.GetComponentsInChildren<PlainButton>()).Last(b => b.Name == text);
        var camera = button.SceneObject.GetComponentInParent<InterfaceRoot>()!.Camera!;
        var pixel = camera.WorldToScreen(button.Transform.Position);
        Devices.PressFinger(0, new(pixel.X, pixel.Y));
        World.Step();
        Lift();
    }

    private sealed class Broken : Component
    {
        protected override void OnUpdate() => throw new InvalidOperationException("Broken");
    }
}
