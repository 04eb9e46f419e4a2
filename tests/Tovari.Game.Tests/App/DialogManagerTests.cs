namespace Tovari;

public sealed class DialogManagerTests : IDisposable
{
    private readonly World world = new();

    public void Dispose() => world.Dispose();

    [Fact]
    public void The_last_message_is_answered_first_and_only_answers_count()
    {
        var answers = new List<string>();
        var dialogs = DialogManager.Instance;
        dialogs.ShowSubmitDialog("", "", "OK", yes => answers.Add($"first {yes}"));
        dialogs.ShowSubmitDialog("", "", "OK", yes => answers.Add($"second {yes}"));
        new SceneObject("Another").AddComponent<DialogManager>();
        world.Step(0.05f);

        Assert.Same(dialogs, DialogManager.Instance);
        dialogs.OnSubmit();
        dialogs.CloseDialog();
        Assert.True(dialogs.IsDisplay);
        dialogs.OnSubmit();
        dialogs.OnSubmit();
        Assert.Equal((false, "second True, first True"), (dialogs.IsDisplay, string.Join(", ", answers)));
    }
}
