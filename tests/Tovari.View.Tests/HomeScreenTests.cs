using System.Numerics;

namespace Tovari;

/// <summary>Tests the windows that the home screen opens automatically, its badges and its side menu.</summary>
[Collection("Clock")]
public sealed class HomeScreenTests : SessionTest
{
    private readonly BuildMainUIView home;

    public HomeScreenTests()
    {
        WaitUntil(static () => !Loader.IsLoading);
        // The home screen is created while the loading screen fades out, and starts in the next frame.
        Step(1);
        home = GUIViewNGUI.GetFirstView<BuildMainUIView>()!;
    }

    [Fact]
    public void Notices_come_one_after_another_and_not_to_those_who_have_gone_elsewhere()
    {
        var notices = new[] { "1", "2", "3" }.Select(static text => new MessageBoxUIAction("", text)).ToArray();
        Array.ForEach(notices, static notice => BuildMainUIView.AddAutoPerform(notice, notice.View));
        BuildMainUIView.StartAutoPerform();
        Step(1);
        Assert.Equal([true, false, false], notices.Select(static notice => notice.View.IsCreated));
        notices[0].View.Close();
        Step(1);
        Assert.Equal([false, true, false], notices.Select(static notice => notice.View.IsCreated));

        home.Hide();
        home.Show();
        notices[1].View.Close();
        Step(1);
        Assert.False(notices[2].View.IsCreated);
    }

    [Theory]
    [InlineData(43)]
    [InlineData(109)]
    public void A_badge_grows_with_its_number_which_stays_large_and_off_its_rim(int count)
    {
        const int rim = 7;
        BatchCountManager.Instance.UpdateBatchCounts(NotifyCountType.CanPurchasableBuildingCount, count);
        Step(0.1f);
        var number = home.RootObject!.FindInChildren("ShopButton")!.GetComponentInNamedChild<Label>("NumberLabel")!;
        Assert.Equal(count.ToString(), number.Text);
        Assert.InRange(number.Layout.ShownFontSize, 16, 20);
        Assert.InRange(number.Layout.TextSize.X, 0, number.Transform.Parent!.SceneObject.GetComponent<SpriteWidget>()!.Width - 2 * rim);
    }

    [Fact]
    public void The_ground_comes_back_together_with_what_stands_on_it()
    {
        new CardMenuUIAction().Perform();
        Step(1);
        Assert.Null(Camera.Main);
        World.Module<InputDevices>().PressKey(Key.Escape);
        WaitUntil(static () => Camera.Main != null);
        Assert.NotNull(Scene.Find("FloorCamera"));
    }

    [Fact]
    public void A_warning_goes_with_the_screen_that_it_belongs_to()
    {
        new ShopMenuUIAction().Perform();
        new NotificationLabelUIAction("warning", UIUtils.WARNING_COLOR).Perform();
        new NotificationLabelUIAction("news", Color.White).Perform();
        Step(0.2f);
        Assert.Equal(2, GUIView.CreatedViews.OfType<NotificationLabelUIView>().Count());
        GUIStackableView.CloseAllWindows();
        Step(0.2f);
        Assert.Equal("news", GUIView.CreatedViews.OfType<NotificationLabelUIView>().Single().RootObject!.GetComponentInChildren<Label>()!.Text);
    }

    [Fact]
    public void A_warning_stands_above_an_open_dialog_and_goes_with_it()
    {
        new NotificationLabelUIAction("news", Color.White).Perform();
        Step(0.2f);
        var news = GUIView.CreatedViews.OfType<NotificationLabelUIView>().Single().RootObject!.GetComponentInChildren<Label>()!.Transform;
        var place = news.LocalPosition.Y;
        var question = new MessageBoxUIAction("question", "?", null, null, MessageBoxType.YesNo);
        question.Perform();
        new NotificationLabelUIAction("warning", UIUtils.WARNING_COLOR).Perform();
        Step(0.2f);
        Assert.True(news.LocalPosition.Y > place + 100);
        question.View.Close();
        Step(0.2f);
        Assert.Single(GUIView.CreatedViews.OfType<NotificationLabelUIView>());
        Assert.Equal(place, news.LocalPosition.Y);
    }

    [Fact]
    public void Presents_come_after_all_other_news_whenever_the_server_sends_them()
    {
        var (present, news) = (new MessageBoxUIAction("", "present"), new MessageBoxUIAction("", "news"));
        BuildMainUIView.AddPresent(present, present.View);
        BuildMainUIView.AddAutoPerform(news, news.View);
        BuildMainUIView.StartAutoPerform();
        Step(1);
        Assert.Equal((true, false), (news.View.IsCreated, present.View.IsCreated));
        news.View.Close();
        Step(1);
        Assert.True(present.View.IsCreated);
    }

    [Fact]
    public void The_menu_offers_the_storage_while_something_waits_there()
    {
        var menu = home.RootObject!.GetComponentInChildren<BuildSubMenuComponent>()!;
        var (others, storage) = (menu.allButtons[0].Transform, menu.optionalButtons[0]);
        menu.toggleButton!.Click();
        Step(0.5f);
        Assert.Equal((menu.basePosition, false), (menu.tweenTarget.Transform.LocalPosition, storage.ActiveSelf));

        Player.Instance!.StorageData.Add(DecorationType.StatueTomrel, 1, isNew: true);
        BuildSubMenuManager.Instance.ReCheck();
        Step(0.5f);
        Assert.Equal((true, menu.buttonPosAll[^1].X), (storage.ActiveSelf, storage.Transform.LocalPosition.X));
        Assert.Equal(menu.buttonPosAll[0].Y, others.LocalPosition.Y);

        BuildSubMenuManager.Instance.CloseSubMenu();
        Assert.Equal(menu.hidePosition, menu.tweenTarget.Transform.LocalPosition);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(20)]
    [InlineData(100)]
    public void The_menu_opens_once_whether_its_button_is_clicked_or_pulled(float way)
    {
        var menu = home.RootObject!.GetComponentInChildren<BuildSubMenuComponent>()!;
        var pixel = GameEnvironment.GetNGUICamera()!.WorldToScreen(menu.toggleButton!.Transform.Position);
        Hand.Pull(new Vector2(pixel.X, pixel.Y), new Vector2(pixel.X - way, pixel.Y));
        Step(0.5f);
        Assert.Equal(menu.basePosition, menu.tweenTarget.Transform.LocalPosition);
    }

    [Fact]
    public void Quests_give_way_only_to_a_long_row_of_buttons()
    {
        var quests = home.RootObject!.FindInChildren(BuildMainUIView.QUEST_BUTTON_NAME)!;
        GUIViewUtils.GroupButtonsOpened(CreateButton(20));
        Assert.False(quests.ActiveSelf);
        // The next row opens before the last one has closed.
        GUIViewUtils.GroupButtonsOpened(CreateButton(300));
        GUIViewUtils.GroupButtonsClosed();
        Assert.True(quests.ActiveSelf);

        SceneObject CreateButton(float distance)
        {
            var button = new SceneObject("button");
            button.AddComponent<SpriteWidget>();
            button.Transform.SetParent(quests.Transform);
            button.Transform.LocalPosition = new Vector3(distance, 0, 0);
            button.Transform.SetParent(home.RootObject.Transform);
            return button;
        }
    }

    [Fact]
    public void Quests_stay_while_a_building_is_placed_wherever_it_goes()
    {
        var quests = home.RootObject!.FindInChildren(BuildMainUIView.QUEST_BUTTON_NAME)!;
        var (field, view) = (Player.Instance!.Field, GameEnvironment.GetFieldComponent()!);
        var mine = MapElementMasterGetter.Get((int)VKBuildingType.GoldMine, field.MapElementMasterType);
        foreach (var corner in new[] { new VectorFixedPoint2(10, 10), new(10, 40), new(40, 10), new(40, 40) })
        {
            Assert.True(view.TryBuildMapElement(mine, corner));
            Step(0.2f);
            Assert.True(quests.ActiveSelf, $"Hidden at {corner}");
            Assert.Single(view.SelectedMapElements).MapElement!.CancelBuild();
            Step(0.2f);
        }
    }

    [Fact]
    public void The_first_amount_stands_at_once_and_later_ones_are_counted()
    {
        var wheat = Player.Instance!.Resources.Wheat;
        wheat.Initialize(9000, 0);
        wheat.SetAmount(5000);
        var purse = new SceneObject("Purse");
        var label = purse.AddComponent<Label>();
        var amount = purse.AddComponent<ResourceAmountComponent>();
        (amount.type, amount.label) = (ResourceType.Wheat, label);
        Step(0.1f);
        Assert.Equal("5,000", label.Text);

        Step(5);
        wheat.SetAmount(8000);
        Step(0.1f);
        Assert.InRange(int.Parse(label.Text!.Replace(",", "")), 5001, 7999);
    }

    [Fact]
    public void A_purse_that_comes_late_in_a_frame_is_not_drawn_empty()
    {
        Player.Instance!.Resources.Wheat.SetAmount(50);
        var purse = Scene.Instantiate(Template.Parse("""<Label name="Purse" text="0"><_ResourceAmountComponent type="Wheat" label="#Purse"/></Label>""", "Purse.xml"));
        Assert.Equal("50", purse.GetComponent<Label>()!.Text);
    }
}
