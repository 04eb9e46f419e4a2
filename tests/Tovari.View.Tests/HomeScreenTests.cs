/*
 * Runs the home screen inside a live session and checks what the player sees after a change. The
 * constructor waits for loading to end and keeps the view that the tests use. A typical test
 * triggers an action or changes player data, advances time with Step, and then compares scene
 * objects, positions or texts. Where no Step comes before a check, the result is expected within
 * the same call. The queue of automatic windows and the badge counts are reached through static
 * members or singletons, so the tests share a collection and don't run in parallel.
 */
using System.Numerics;

namespace Tovari;

/// <summary>Tests the home screen: its automatic windows, notices, badges, buttons and resource labels.</summary>
[Collection("Shared state")]
public sealed class HomeScreenTests : SessionTest
{
    /// <summary>
    /// The view that exists once loading has ended. It is looked up a single time, so tests that
    /// need a freshly created screen add the template again instead.
    /// </summary>
    private readonly BuildMainUIView home;

    public HomeScreenTests()
    {
        WaitUntil(static () => !Loader.IsLoading);
        // Waits until the loading screen has faded out.
        Step(1);
        home = GUIViewNGUI.GetFirstView<BuildMainUIView>()!;
    }

    [Fact]
    public void Automatic_windows_open_one_by_one_until_the_home_screen_is_left()
    {
        var notices = new[] { "1", "2", "3" }.Select(static text => new MessageBoxUIAction("", text)).ToArray();
        // Each notice is queued together with its view. The checks below rely on that view to see
        // which notice is open.
        Array.ForEach(notices, static notice => BuildMainUIView.AddAutoPerform(notice, notice.View));
        BuildMainUIView.StartAutoPerform();
        Step(1);
        Assert.Equal([true, false, false], notices.Select(static notice => notice.View.IsCreated));
        notices[0].View.Close();
        Step(1);
        Assert.Equal([false, true, false], notices.Select(static notice => notice.View.IsCreated));

        // Leaving the home screen, even if it is shown again at once, ends the sequence. Closing
        // the second notice therefore must not open the third.
        home.Hide();
        home.Show();
        notices[1].View.Close();
        Step(1);
        Assert.False(notices[2].View.IsCreated);
    }

    [Theory]
    [InlineData(43)]
    [InlineData(109)]
    public void Badge_grows_so_that_its_number_fits_and_stays_readable(int count)
    {
        // The space that must stay free on each side of the number. A badge that is 40 wide leaves
        // at most 40 - 2 * 7 = 26 for the text.
        const int rim = 7;
        BatchCountManager.Instance.UpdateBatchCounts(NotifyCountType.CanPurchasableBuildingCount, count);
        Step(0.1f);
        var number = home.RootObject!.FindInChildren("ShopButton")!.GetComponentInNamedChild<Label>("NumberLabel")!;
        Assert.Equal(count.ToString(), number.Text);
        // The lower limit keeps the number readable, so the badge can't pass by shrinking the
        // text. A three-digit count such as 109 has to widen the sprite instead.
        Assert.InRange(number.Layout.ShownFontSize, 16, 20);
        Assert.InRange(number.Layout.TextSize.X, 0, number.Transform.Parent!.SceneObject.GetComponent<SpriteWidget>()!.Width - 2 * rim);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Badge_and_its_glow_match_the_count_when_the_home_screen_is_created(int count)
    {
        BatchCountManager.Instance.UpdateBatchCounts(NotifyCountType.QuestReward, count);
        // The count is set before this second copy of the buttons is created, and no frame passes
        // afterwards. The check therefore covers the initial state of the button and not a later
        // update.
        var quests = UIUtils.AddTemplate(home.RootObject!.Transform, GUITemplatePaths.BUILD_MAIN_GAUGES).FindInChildren(BuildMainUIView.QUEST_BUTTON_NAME)!;
        Assert.Equal((count > 0, count > 0), (quests.FindInChildren("Glow") != null, quests.FindInChildren("NumberLabel") != null));
    }

    [Fact]
    public void Ground_and_buildings_reappear_together_after_closing_a_window()
    {
        new CardMenuUIAction().Perform();
        Step(1);
        // The main camera is gone while the card window is open, which makes its return a usable
        // signal below.
        Assert.Null(Camera.Main);
        World.Module<InputDevices>().PressKey(Key.Escape);
        WaitUntil(static () => Camera.Main != null);
        // Checked without another Step, so the floor camera must be back as soon as the wait sees
        // the main camera, not some frames later.
        Assert.NotNull(Scene.Find("FloorCamera"));
    }

    [Fact]
    public void Warning_closes_with_its_screen_but_other_notices_stay()
    {
        new ShopMenuUIAction().Perform();
        new NotificationLabelUIAction("warning", UIUtils.WARNING_COLOR).Perform();
        new NotificationLabelUIAction("news", Color.White).Perform();
        Step(0.2f);
        Assert.Equal(2, GUIView.CreatedViews.OfType<NotificationLabelUIView>().Count());
        // Closes the shop, which was opened before both notices. Only the notice in the warning
        // colour is expected to go with it.
        GUIStackableView.CloseAllWindows();
        Step(0.2f);
        Assert.Equal("news", GUIView.CreatedViews.OfType<NotificationLabelUIView>().Single().RootObject!.GetComponentInChildren<Label>()!.Text);
    }

    [Fact]
    public void Notices_move_above_an_open_dialog_and_warnings_close_with_it()
    {
        new NotificationLabelUIAction("news", Color.White).Perform();
        Step(0.2f);
        var news = GUIView.CreatedViews.OfType<NotificationLabelUIView>().Single().RootObject!.GetComponentInChildren<Label>()!.Transform;
        // Remembered before the dialog opens, so that the last check can demand exactly the same
        // height after it has closed.
        var height = news.LocalPosition.Y;
        var question = new MessageBoxUIAction("question", "?", null, null, MessageBoxType.YesNo);
        question.Perform();
        // Shown while the dialog is open, which ties the warning to the dialog. The news was there
        // before and has to survive.
        new NotificationLabelUIAction("warning", UIUtils.WARNING_COLOR).Perform();
        Step(0.2f);
        Assert.True(news.LocalPosition.Y > height + 100);
        question.View.Close();
        Step(0.2f);
        Assert.Single(GUIView.CreatedViews.OfType<NotificationLabelUIView>());
        Assert.Equal(height, news.LocalPosition.Y);
    }

    [Fact]
    public void Presents_are_shown_after_all_other_notices()
    {
        var (present, news) = (new MessageBoxUIAction("", "present"), new MessageBoxUIAction("", "news"));
        // The present is queued first on purpose: if the order of queueing decided, it would open
        // before the news.
        BuildMainUIView.QueueGift(present, present.View);
        BuildMainUIView.AddAutoPerform(news, news.View);
        BuildMainUIView.StartAutoPerform();
        Step(1);
        Assert.Equal((true, false), (news.View.IsCreated, present.View.IsCreated));
        news.View.Close();
        Step(1);
        Assert.True(present.View.IsCreated);
    }

    [Fact]
    public void Side_menu_shows_the_storage_button_only_if_the_storage_has_items()
    {
        var menu = home.RootObject!.GetComponentInChildren<BuildSubMenuComponent>()!;
        // One button that belongs to the menu in both states, and the storage button, which is
        // active only when there is something to store.
        var (others, storage) = (menu.allButtons[0].Transform, menu.optionalButtons[0]);
        menu.toggleButton!.Click();
        Step(0.5f);
        Assert.Equal((menu.basePosition, false), (menu.tweenTarget.Transform.LocalPosition, storage.ActiveSelf));

        Player.Instance!.StorageData.Add(DecorationType.StatueTomrel, 1, isNew: true);
        // Makes the menu look at the storage again after the item was added. The Step that follows
        // gives the buttons time to reach their new places.
        BuildSubMenuManager.Instance.ReCheck();
        Step(0.5f);
        // The storage button must end in the column of the last position, while the first button
        // stays at the height of the first position.
        Assert.Equal((true, menu.buttonPosAll[^1].X), (storage.ActiveSelf, storage.Transform.LocalPosition.X));
        Assert.Equal(menu.buttonPosAll[0].Y, others.LocalPosition.Y);

        // No Step follows, so closing has to put the menu at its hidden position immediately,
        // without an animation.
        BuildSubMenuManager.Instance.CloseSubMenu();
        Assert.Equal(menu.hidePosition, menu.tweenTarget.Transform.LocalPosition);
    }

    [Fact]
    public void Side_menu_is_closed_when_the_home_screen_is_created()
    {
        var menu = UIUtils.AddTemplate(home.RootObject!.Transform, GUITemplatePaths.BUILD_MAIN_GAUGES).GetComponentInChildren<BuildSubMenuComponent>()!;
        Assert.Equal((menu.hidePosition, null), (menu.tweenTarget.Transform.LocalPosition, menu.SceneObject.FindInChildren("BackGroundClose")));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(20)]
    [InlineData(100)]
    public void Side_menu_opens_whether_its_button_is_clicked_or_dragged(float distance)
    {
        var menu = home.RootObject!.GetComponentInChildren<BuildSubMenuComponent>()!;
        var pixel = GameEnvironment.GetNGUICamera()!.WorldToScreen(menu.toggleButton!.Transform.Position);
        // Drags to the left by the given number of pixels. With a distance of 0 the start and the
        // end are the same point, which amounts to a click.
        Input.Drag(new Vector2(pixel.X, pixel.Y), new Vector2(pixel.X - distance, pixel.Y));
        Step(0.5f);
        Assert.Equal(menu.basePosition, menu.tweenTarget.Transform.LocalPosition);
    }

    [Fact]
    public void Quest_button_is_hidden_only_if_building_buttons_would_overlap_it()
    {
        var quests = home.RootObject!.FindInChildren(BuildMainUIView.QUEST_BUTTON_NAME)!;
        // The first button is 20 units from the quest button and overlaps it, and the one created
        // below is 300 units away and doesn't.
        GUIViewUtils.GroupButtonsOpened(CreateButton(20));
        Assert.False(quests.ActiveSelf);
        // When another building is selected, its row of buttons opens before the previous one has closed.
        GUIViewUtils.GroupButtonsOpened(CreateButton(300));
        // This call belongs to the first row, although the second is already open. The quest
        // button must come back because the row that remains is far enough away.
        GUIViewUtils.GroupButtonsClosed();
        Assert.True(quests.ActiveSelf);

        SceneObject CreateButton(float distance)
        {
            var button = new SceneObject("button");
            button.AddComponent<SpriteWidget>();
            // The position is set while the button is a child of the quest button, so the distance
            // is measured from there. Afterwards it moves to the root of the home screen, as it
            // must not be part of the button it may hide.
            button.Transform.SetParent(quests.Transform);
            button.Transform.LocalPosition = new Vector3(distance, 0, 0);
            button.Transform.SetParent(home.RootObject.Transform);
            return button;
        }
    }

    [Fact]
    public void Quest_button_stays_visible_while_a_building_is_placed()
    {
        var quests = home.RootObject!.FindInChildren(BuildMainUIView.QUEST_BUTTON_NAME)!;
        var (field, view) = (Player.Instance!.Field, GameEnvironment.GetFieldComponent()!);
        var mine = MapElementMasterGetter.Get((int)VKBuildingType.GoldMine, field.MapElementMasterType);
        // Four places spread over the field, so that the buttons of the new building appear in
        // different parts of the screen.
        foreach (var corner in new[] { new VectorFixedPoint2(10, 10), new(10, 40), new(40, 10), new(40, 40) })
        {
            Assert.True(view.TryBuildMapElement(mine, corner));
            Step(0.2f);
            Assert.True(quests.ActiveSelf, $"The quest button is hidden while a building is placed at {corner}");
            // Exactly one element may be selected, the mine being placed. Cancelling it leaves the
            // next corner with a clean start.
            Assert.Single(view.SelectedMapElements).MapElement!.CancelBuild();
            Step(0.2f);
        }
    }

    [Fact]
    public void Resource_amount_appears_immediately_and_later_changes_are_animated()
    {
        var wheat = Player.Instance!.Resources.Wheat;
        wheat.Initialize(9000, 0);
        // Set before the component exists, so the label must start at 5,000 instead of counting up
        // to it.
        wheat.SetAmount(5000);
        var resourceObject = new SceneObject("Purse");
        var label = resourceObject.AddComponent<Label>();
        var amount = resourceObject.AddComponent<ResourceAmountComponent>();
        (amount.type, amount.label) = (ResourceType.Wheat, label);
        Step(0.1f);
        Assert.Equal("5,000", label.Text);

        Step(5);
        wheat.SetAmount(8000);
        Step(0.1f);
        // The separators are removed before parsing. A value strictly between 5000 and 8000 proves
        // that the animation has begun but has not finished.
        Assert.InRange(int.Parse(label.Text!.Replace(",", "")), 5001, 7999);
    }

    [Fact]
    public void Resource_label_shows_its_amount_immediately_after_creation()
    {
        Player.Instance!.Resources.Wheat.SetAmount(50);
        // The label starts with the text 0 and no Step follows, so the 50 can only come from the
        // component while the template is instantiated.
        var resourceObject = Scene.Instantiate(Template.Parse("""<Label name="Purse" text="0"><_ResourceAmountComponent type="Wheat" label="#Purse"/></Label>""", "Purse.xml"));
        Assert.Equal("50", resourceObject.GetComponent<Label>()!.Text);
    }
}
