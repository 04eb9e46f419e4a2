/*
 * Plays through the name change as a player would: the start call opens a window, the helpers
 * press buttons in the newest view, and the text of the resulting message shows which check
 * decided. The tests cover refusals, the confirmation, saving without a server and names that
 * contain formatting tags.
 */
namespace Tovari;

[Collection("Shared state")]
public sealed class NameChangeTests : SessionTest
{
    [Fact]
    public void Name_change_is_refused_with_a_reason_or_asks_for_confirmation()
    {
        // The settings outlive this test, so the finally block has to switch the network off again
        // even after a failed assertion.
        session.VokSettings.UseNetWork = true;
        try
        {
            // The castle is too low in both checks. At 23:00 on 14 January, one hour before 14
            // days have passed, the waiting period is reported instead, so it is checked before
            // the level.
            Assert.Equal("名前変更には城レベルが5以上必要です！", GetMessage());
            // If a name was never changed, the date of its last change is 1 January of the year 1.
            using (new TestClock(new DateTime(1, 1, 14, 23, 0, 0, DateTimeKind.Utc)))
                Assert.Equal("名前は一度変更すると14日間は変更できません。\n（変更可能になるまで、あと1時間）", GetMessage());

            var (field, castle) = (Player.Instance!.Field, Player.Instance.Field.Castle!);
            // The replacement has a master ID that is higher by CHANGE_NAME_LEVEL, which is enough
            // to pass the level check.
            castle.Destroy();
            MapElement.InstantiateFromMaster(field, castle.MasterId + Player.CHANGE_NAME_LEVEL, castle.MapPosition);
            NameChange.Start();
            Press("OkButton");
            Assert.Equal("名前が未入力です", Message);
            Press("OkButton");
            NameChange.Start();
            // The surrounding spaces must be missing from the question below.
            Find("UserNameLabel").GetComponent<TextInput>()!.Text = " ミラ ";
            Press("OkButton");
            Assert.Equal("「ミラ」に変更しますか？", Message);
        }
        finally
        {
            session.VokSettings.UseNetWork = false;
        }
    }

    [Fact]
    public void Name_change_without_a_server_is_applied_immediately_and_saved()
    {
        // Waits until earlier changes have been saved. Otherwise their delayed save would include the new name, too.
        Step(3);
        NameChange.Start();
        Assert.NotNull(TextInput.Active);
        TextInput.Active.Text = "ミラ";
        // The first press submits the name, the second one answers the confirmation.
        Press("OkButton");
        Press("OkButton");
        Assert.Equal("ミラ", Player.Instance!.Name);
        Assert.Equal("「ミラ」に変更しました。", Message);
        // Saving is delayed, so the stored user is read only after some time has passed.
        Step(3);
        Assert.Equal("ミラ", session.LoadUser().Name);
    }

    [Fact]
    public void Tags_in_a_new_name_are_displayed_instead_of_formatting_the_messages()
    {
        NameChange.Start();
        TextInput.Active!.Text = "[u]ミラ";
        Press("OkButton");
        Assert.Equal("「[[-]u]ミラ」に変更しますか？", Message);
        Press("OkButton");
        Assert.Equal("「[[-]u]ミラ」に変更しました。", Message);
    }

    /// <summary>
    /// Closes the message after reading it, so that the next attempt starts without an old window
    /// on top.
    /// </summary>
    private string GetMessage()
    {
        NameChange.Start();
        var message = Message!;
        Press("OkButton");
        return message;
    }

    private void Press(string button)
    {
        Find(button).GetComponent<VKUIButtonComponent>()!.Click();
        // Gives the next window time to open, because Find searches only the newest view.
        Step(1);
    }

    private static SceneObject Find(string name) => GUIView.CreatedViews.Last().RootObject!.FindInChildren(name)!;
}
