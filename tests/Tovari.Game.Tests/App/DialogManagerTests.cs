/*
 * Checks that the dialog manager answers its newest dialog first and that closing a dialog
 * discards it without an answer. A second manager component, given a frame to start, must not
 * replace the shared instance.
 */
namespace Tovari;

public sealed class DialogManagerTests : IDisposable
{
    private readonly World world = new();

    public void Dispose() => world.Dispose();

    [Fact]
    public void Newest_dialog_is_confirmed_first_and_closed_dialogs_are_skipped()
    {
        var answers = new List<string>();
        var dialogs = DialogManager.Instance;
        dialogs.ShowSubmitDialog("", "", "OK", yes => answers.Add($"first {yes}"));
        dialogs.ShowSubmitDialog("", "", "OK", yes => answers.Add($"second {yes}"));
        new SceneObject("Another").AddComponent<DialogManager>();
        world.Step(0.05f);

        Assert.Same(dialogs, DialogManager.Instance);
        dialogs.ShowSubmitDialog("", "", "OK", yes => answers.Add($"third {yes}"));
        dialogs.CloseDialog();
        // The third dialog was closed unanswered, so this confirms the second. The next call
        // confirms the first, and the last one finds nothing and adds no answer.
        dialogs.OnSubmit();
        Assert.True(dialogs.IsDisplay);
        dialogs.OnSubmit();
        dialogs.OnSubmit();
        Assert.Equal((false, "second True, first True"), (dialogs.IsDisplay, string.Join(", ", answers)));
    }
}
