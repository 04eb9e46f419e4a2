/*
 * Runs windows, popups, menus, loading screens and buttons in a simulated world and checks what is
 * visible, enabled or touchable. The constructor registers the window template that PageView and
 * its subclasses load; tests that need other markup call AddTemplate before they create the view.
 * Opening and closing are animated, so most tests call Step to let time pass before they assert,
 * and some use short World.Step calls to watch an animation on its way. Keys go through
 * InputDevices, and InterfaceTouchDispatcher tells which object a touch at a given point would
 * hit.
 */
using System.Numerics;
using System.Reflection;

namespace Tovari;

/// <summary>Tests the framework for windows, popups, menus and buttons.</summary>
public sealed class ViewTests : UITest
{
    /// <summary>
    /// Tests find these elements by name. Go returns to the previous window, and Later starts
    /// hidden because its parent Aside is inactive.
    /// </summary>
    public ViewTests()
        => AddTemplate("Test/Window", """
            <Panel>
              <OutlinedText name="Title"/>
              <Button name="Go" text="進む"><_VKUIActionCallerComponent action="BackWindowUIAction"/></Button>
              <Button name="Other" text="他"><_BatchCountComponent/></Button>
              <Widget name="Aside" active="false"><Button name="Later" text="後"/></Widget>
            </Panel>
            """);

    [Fact]
    public void View_properties_can_be_updated_after_the_view_was_created()
    {
        var clicks = 0;
        var view = new PageView();
        view.Properties.Add(ViewInfoFactory.Text("Title", "一"));
        // Properties added before Create are applied while the view is built; later changes have
        // to go through UpdateProperty.
        view.Properties.Add(new GUIControllerInfo { Name = "Other", Enabled = false });
        view.Create();
        Assert.Equal("一", view.Find<Label>("Title").Text);
        Assert.False(view.Find<VKUIButtonComponent>("Other").IsEnabled);

        view.UpdateProperty(ViewInfoFactory.Text("Title", "二"));
        view.UpdateProperty(new GUIControllerInfo { Name = "Other", Enabled = true, ClickEvent = _ => clicks++ });
        // The handler was only supplied by the update, so a count of one shows that the button was
        // both enabled and connected, and only once.
        view.Find<VKUIButtonComponent>("Other").Click();
        Assert.Equal(("二", 1), (view.Find<Label>("Title").Text, clicks));
    }

    /// <summary>
    /// Methods with the UIAction attribute are registered only if they are public, static and in a controller. Otherwise, their buttons do nothing.
    /// </summary>
    [Fact]
    public void UI_actions_are_public_static_methods_of_controllers()
    {
        // The search must include private and instance methods, since those are the misplaced
        // ones. DeclaredOnly keeps an inherited method from being listed again for each subclass.
        const BindingFlags Any = BindingFlags.Static | BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        var misplaced = typeof(GUIController).Assembly.GetTypes().SelectMany(static type => type.GetMethods(Any))
            .Where(static method => method.IsDefined(typeof(UIActionAttribute))
                && !(method is { IsStatic: true, IsPublic: true } && method.DeclaringType!.IsAssignableTo(typeof(GUIController))));
        Assert.Empty(misplaced);
    }

    /// <summary>Excludes two counts that the game never updates.</summary>
    [Fact]
    public void Every_notification_count_has_a_badge_on_some_screen()
    {
        // Starts with all counts that need a badge; every screen then removes the ones it shows,
        // so whatever remains has no badge.
        var counts = Enum.GetValues<NotifyCountType>().Except([NotifyCountType.MessageMenu, NotifyCountType.Friend]).ToHashSet();
        foreach (var template in GetTemplatePaths())
        {
            var screen = Resources2.LoadAndInstantiatePrefab(template)!;
            // Badges that are hidden at first count as well, hence includeInactive.
            counts.ExceptWith(screen.GetComponentsInChildren<BatchCountComponent>(includeInactive: true).SelectMany(static badge => badge.BatchTypes));
            Scene.Destroy(screen);
            Step(0.01f);
        }
        Assert.Empty(counts);
    }

    [Fact]
    public void Entries_of_a_menu_slide_in_from_the_right()
    {
        AddTemplate("Test/Menu", """<Panel><Grid name="Grid"><_Widget/></Grid></Panel>""");
        var menu = new GUIGridMenuView();
        menu.TemplatePathList.Add("Test/Menu");
        menu.Create();
        var grid = menu.RootObject!.FindInChildren("Grid")!;
        Step(0.1f);
        // After 0.1 seconds the grid must still be on its way, to the right of its final position
        // at 0.
        Assert.InRange(grid.Transform.LocalPosition.X, 1, 200);
        Step(0.4f);
        // Position and opacity must reach their final values exactly, 0.5 seconds after the menu
        // was created.
        Assert.Equal((0, 1), (grid.Transform.LocalPosition.X, grid.GetComponent<Widget>()!.Alpha));
    }

    [Fact]
    public void Entry_of_a_menu_can_be_clicked_at_its_final_position_while_it_slides_in()
    {
        AddTemplate("Test/Menu", """<Panel><Grid name="Grid"><_Widget/><Button name="Entry" size="100,56"/></Grid></Panel>""");
        var menu = new GUIGridMenuView();
        menu.TemplatePathList.Add("Test/Menu");
        menu.Create();
        Step(0.1f);
        // The centre of the screen is where the entry comes to rest. The grid is still shifted to
        // the right at this moment, so the touch must be matched against the final position.
        Assert.Equal("Entry", World.Module<InterfaceTouchDispatcher>().Find(new Vector2(Screen.Width, Screen.Height) / 2)?.Name);
    }

    [Theory]
    [InlineData(Key.Escape)]
    [InlineData(Key.Enter)]
    public void Keys_are_ignored_while_the_loading_screen_covers_a_window(Key key)
    {
        // The same key is pressed twice. The popup must survive the first press, under the loading
        // screen, and close on the second, which proves that the key works at all.
        MessageBoxUIAction.CreatePopup("", "?");
        Step(0.5f);
        var load = Loader.StartLoad();
        PressKey();
        Assert.True(IsOpen());
        load.Dispose();
        PressKey();
        Assert.False(IsOpen());

        static bool IsOpen() => GUIView.CreatedViews.Any(static view => view is MessageBoxUIView);

        // The release and the steps around it make the next call count as a new key press.
        void PressKey()
        {
            World.Module<InputDevices>().PressKey(key);
            Step(0.1f);
            World.Module<InputDevices>().ReleaseKey(key);
            Step(0.1f);
        }
    }

    /// <summary>The question whether to quit can open while the game is connecting, and stays open when the tutorial begins behind it.</summary>
    [Fact]
    public void Escape_closes_a_popup_although_a_screen_has_opened_behind_it()
    {
        // Counts how often the skip button is triggered. The buttons open after the popup, so a
        // rule that gives Escape to the newest view would raise this to one and leave the popup
        // open.
        var skips = 0;
        MessageBoxUIAction.CreatePopup("", "?");
        var buttons = new TutorialPartButtonsUIAction(null);
        buttons.SetSkipButtonAction(() => skips++, "", "");
        buttons.Perform();
        Step(0.5f);
        World.Module<InputDevices>().PressKey(Key.Escape);
        Step(0.5f);
        Assert.Equal((false, 0), (GUIView.CreatedViews.Any(static view => view is MessageBoxUIView), skips));
    }

    [Fact]
    public void Escape_does_not_submit_the_name_of_a_new_player()
    {
        // Stays empty unless the dialog calls back. The field is filled below, so a wrongly
        // submitted name would be noticed.
        var submittedName = "";
        var dialog = new InputUserNameUIAction(name => submittedName = name);
        dialog.Perform();
        dialog.View.FirstordefaultComponent<TextInput>()!.Text = "ミ";
        // The first Escape only leaves the text field.
        for (var i = 0; i < 2; i++)
        {
            Step(0.5f);
            World.Module<InputDevices>().PressKey(Key.Escape);
            Step(0.1f);
            World.Module<InputDevices>().ReleaseKey(Key.Escape);
        }
        Assert.Equal("", submittedName);
    }

    [Fact]
    public void Short_loading_blocks_touches_without_darkening_the_screen()
    {
        using var load = Loader.StartLoad();
        var indicator = Scene.Find("Medallion")!.GetComponent<Widget>()!;
        Step(0.3f);
        // The shield blocks touches from the start, but the medallion must not show yet after 0.3
        // seconds; by 0.6 seconds it must.
        Assert.Equal((false, true), (indicator.IsVisible, Scene.Find("Shield")!.GetComponent<Widget>()!.IsVisible));
        Step(0.3f);
        Assert.True(indicator.IsVisible);
        load.Dispose();
        using var next = Loader.StartLoad();
        Step(0.1f);
        // A load that directly follows another keeps the indicator, although a separate load would
        // not show it after only 0.1 seconds.
        Assert.True(indicator.IsVisible);
        // The using declarations dispose these loads again at the end of the test, so Dispose has
        // to accept a second call.
        next.Dispose();
        Step(0.05f);
        // A message may follow with its own shade. Without a fade, the screen would be bright for a moment.
        Assert.Equal(0.5f, indicator.FinalAlpha, 0.01f);
        // Touches must get through as soon as the load has ended, even though the shade is still
        // half visible.
        Assert.Null(World.Module<InterfaceTouchDispatcher>().Find(new Vector2(Screen.Width, Screen.Height) / 2));
        using var last = Loader.StartLoad();
        Step(0.05f);
        // A load that starts during the fade brings back full opacity within 0.05 seconds.
        Assert.Equal(1, indicator.FinalAlpha, 0.01f);
    }

    [Fact]
    public void Loading_screen_stays_during_consecutive_loads_and_fades_out_when_a_message_opens()
    {
        Loader.LoadInstance? next = null;
        var load = Loader.StartLoad(LoadingMode.FullScreen);
        var background = Scene.Find("Cover")!.GetComponent<Widget>()!;
        Step(1);
        // The second load starts from the callback at the end of the first. The cover must stay
        // fully opaque across that change, and next is only set if the callback has run.
        Loader.OnLoadedObservers += () => next = Loader.StartLoad(LoadingMode.FullScreen);
        load.Dispose();
        Step(0.5f);
        Assert.Equal(1, background.FinalAlpha);
        next!.Dispose();
        MessageBoxUIAction.CreatePopup("", "");
        Step(0.1f);
        // The fade must have begun after 0.1 seconds, but be at most half done.
        Assert.InRange(background.FinalAlpha, 0.5f, 0.99f);
    }

    [Fact]
    public void Loading_text_appears_only_during_long_loads()
    {
        using var load = Loader.StartLoad(LoadingMode.FullScreen);
        Step(0.8f);
        var text = Scene.Find("LoadingText")!.GetComponent<Label>()!;
        // The text is still hidden after 0.8 seconds and must be fully visible after 1.2.
        Assert.False(text.IsVisible);
        Step(0.4f);
        Assert.Equal("読み込み中", text.Text);
        Assert.Equal(1, text.FinalAlpha);
        Step(BattleLoadingEffect.LABEL_UPDATE_SPAN_TOTAL);
        // A whole update span later, the label must still be opaque, so updating the text may not
        // make it fade or blink.
        Assert.Equal(1, text.FinalAlpha);
    }

    [Theory]
    [InlineData("OkButton")]
    [InlineData("OKButton")]
    [InlineData("Button")]
    public void Enter_confirms_a_popup_whatever_its_button_is_named(string button)
    {
        // The popup has a single button, and Enter must find it whether the name differs in case
        // or is just generic.
        AddTemplate("Test/Answer", $"""<Object><Button name="{button}" text="探す"/></Object>""");
        var view = new GUISinglePopupView();
        view.TemplatePathList.Add("Test/Answer");
        view.Create();
        Step(0.5f);
        World.Module<InputDevices>().PressKey(Key.Enter);
        Step(0.5f);
        Assert.False(view.IsCreated);
    }

    /// <summary>
    /// The value selects the popup that closes first: 0 is the lower one, 1 the upper one. 1 -
    /// first is then the other.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Popups_block_touches_on_the_town_until_the_last_one_closes(int first)
    {
        MessageBoxUIAction[] popups = [new("", "一"), new("", "二")];
        foreach (var popup in popups)
        {
            popup.Perform();
            Step(1);
            Assert.NotNull(FindObjectInCorner());
        }
        popups[first].View.Close();
        Step(1);
        Assert.NotNull(FindObjectInCorner());
        popups[1 - first].View.Close();
        Step(1);
        Assert.Null(FindObjectInCorner());

        // The corner lies outside the message, so an object found there is something that blocks
        // the town, and null means that touches reach it.
        SceneObject? FindObjectInCorner() => World.Module<InterfaceTouchDispatcher>().Find(Vector2.One);
    }

    /// <summary>
    /// A repeat without an action counts as identical even if the first message had one, so home
    /// followed by null stays at one. A repeat that adds an action or brings a different one opens
    /// a second message, because its action would otherwise be lost.
    /// </summary>
    [Theory]
    [InlineData(null, null, 1)]
    [InlineData("home", null, 1)]
    [InlineData("home", "home", 1)]
    [InlineData(null, "home", 2)]
    [InlineData("home", "title", 2)]
    public void An_identical_message_is_shown_again_only_if_it_has_another_action(string? first, string? second, int expected)
    {
        var performedActions = new List<string>();
        // The delegates are created once and reused, so home followed by home passes the same
        // instance twice.
        var actions = new Dictionary<string, Action> { ["home"] = () => performedActions.Add("home"), ["title"] = () => performedActions.Add("title") };
        foreach (var actionName in new[] { first, second })
            MessageBoxUIAction.CreatePopup("エラー", "閉じています。", actionName == null ? null : actions[actionName]);
        Assert.Equal(expected, GUIView.CreatedViews.Count);
        MessageBoxUIAction.CreatePopup("エラー", "一杯です。");
        Assert.Equal(expected + 1, GUIView.CreatedViews.Count);
        // Each click closes one message and runs its action; the step lets it disappear before the
        // next click.
        for (; GUIView.CreatedViews.Count > 0; Step(0.5f))
            Click<MessageBoxUIView>("OkButton");
        // Each distinct action must have run exactly once. Both sides are sorted, because the
        // messages may close in another order than they were opened.
        Assert.Equal(new[] { first, second }.OfType<string>().Distinct().Order(), performedActions.Order());
        // A message that was closed can be shown again.
        MessageBoxUIAction.CreatePopup("エラー", "閉じています。");
        Assert.Single(GUIView.CreatedViews);
    }

    [Fact]
    public void Only_the_top_window_is_visible_and_back_shows_the_previous_one()
    {
        // Three classes, because a second window of the same class would replace the first.
        PageView[] pages = [new PageView(), new SecondView(), new ThirdView()];
        foreach (var page in pages)
        {
            page.Create();
            Step(1);
        }
        Assert.Equal([false, false, true], pages.Select(static page => page.Visible));

        // Go performs the back action of the template, which closes the third window and uncovers
        // the second, not the first.
        pages[2].Find<VKUIButtonComponent>("Go").Click();
        Step(1);
        Assert.Equal([false, true, false], pages.Select(static page => page.Visible));

        new CloseAllStackableViewUIAction().Perform();
        Step(1);
        Assert.Empty(GUIView.CreatedViews);
    }

    /// <summary>A new window hides the one below it. This must not happen to a closing menu, because it would never finish closing.</summary>
    [Fact]
    public void Closing_menu_disappears_even_if_another_window_opens_meanwhile()
    {
        new AgreementMenuUIAction().Perform();
        Step(1);
        // The menu only starts to close here, and the page opens before its animation has ended.
        GUIStackableView.CloseAllWindows();
        new PageView().Create();
        Step(1);
        GUIStackableView.CloseAllWindows();
        // No time passes after the second call, so the page must leave the stack at once and the
        // menu must have finished during the second before.
        Assert.True(GUIStackableView.IsWindowStackEmpty);
    }

    [Fact]
    public void Message_stays_in_front_when_the_player_returns_to_a_list_window()
    {
        AddTemplate("Test/List", """<Panel><Paper size="480,540"><ListArea/></Paper></Panel>""");
        AddTemplate("Test/Row", "<ListItem/>");
        // The list window closes this popup, but opens in front of it and so gets a higher sorting order.
        MessageBoxUIAction.CreatePopup("", "一");
        Step(1);
        new ListView().Create();
        Step(1);
        new PageView().Create();
        MessageBoxUIAction.CreatePopup("", "二");
        // Closes the page and shows the list window again, which must not move in front of the
        // message.
        GUIStackableView.BackWindow();
        Step(1);
        var message = Assert.IsType<MessageBoxUIView>(GUIViewNGUI.GetFrontView<GUIFullScreenView>());
        // A touch in the middle must hit the message or something inside it, not the list behind
        // it.
        Assert.True(FindObjectInMiddle().Transform.IsSelfOrDescendantOf(message.RootObject!.Transform));
        message.Close();
        Step(1);
        // With the message gone, the same point must hit a row, so the list can be used again.
        Assert.NotNull(FindObjectInMiddle().GetComponent<VKUIDragPanelContentComponent>());

        SceneObject FindObjectInMiddle() => World.Module<InterfaceTouchDispatcher>().Find(new Vector2(Screen.Width, Screen.Height) / 2)!;
    }

    [Fact]
    public void Only_the_foremost_window_shows_its_title_and_close_button()
    {
        var (first, second, third) = (new MessageBoxUIAction("二", "まず"), new MessageBoxUIAction("三", "次に"), new MessageBoxUIAction("四", "続いて"));
        var page = new PageView { WindowTitle = "一" };
        page.Create();
        Step(1);
        Assert.Equal("一", ReadTitles());
        first.Perform();
        Step(1);
        Assert.Equal("二", ReadTitles());
        second.Perform();
        Step(1);
        Assert.Equal("三", ReadTitles());

        // When one message follows another, the title of the window behind them must not appear in between.
        first.View.WindowTitle = "二の二";
        // The lower message is uncovered and covered again without a step in between. Its title
        // was changed just before, so even a brief appearance can be told from the earlier title.
        second.View.Close();
        third.Perform();
        AssertNeverVisible("二の二");
        third.View.Close();
        Step(1);
        Assert.Equal("二の二", ReadTitles());

        // The same applies when all messages close together.
        MessageBoxUIAction.CreatePopup("五", "最後に");
        Step(1);
        new CloseAllPopupViewUIAction().Perform();
        AssertNeverVisible("二の二");
        Assert.Equal("一", ReadTitles());

        void AssertNeverVisible(string title)
        {
            // 50 steps of 0.02 seconds cover one second, and the titles are read after each, so a
            // flash of a few frames is noticed.
            for (var i = 0; i < 50; i++)
            {
                World.Step(0.02f);
                Assert.DoesNotContain(title, ReadTitles());
            }
        }

        // Returns the titles of all windows with a visible banner, joined by spaces; a single
        // title therefore means a single visible banner. It also requires the close buttons to be
        // visible on windows with the same titles.
        static string ReadTitles()
        {
            var frames = GUIViewNGUI.UITargetObject!.GetComponentsInChildren<VKUIWindowComponent>();
            Assert.Equal(Read("BannerText"), Read("CloseButton"));
            return Read("BannerText");

            // The pattern also skips frames that have no widget of this name.
            string Read(string widgetName) => string.Join(' ', frames
                .FindAll(frame => frame.SceneObject.GetComponentInNamedChild<Widget>(widgetName) is { IsVisible: true })
                .ConvertAll(static frame => frame.Text));
        }
    }

    /// <summary>If the padlock were only hidden behind the card, it would be visible while a menu fades.</summary>
    [Fact]
    public void Menu_card_has_a_padlock_only_while_it_is_disabled()
    {
        AddTemplate("Test/Card", """<Panel><ButtonCard name="Card"/></Panel>""");
        var card = Resources2.LoadAndInstantiatePrefab("Test/Card")!.GetComponentInChildren<VKUIButtonComponent>()!;
        Assert.False(HasPadlock());
        card.IsEnabled = false;
        Assert.True(HasPadlock());
        card.IsEnabled = true;
        Assert.False(HasPadlock());

        bool HasPadlock() => card.SceneObject.FindInChildren("CardLock") != null;
    }

    [Fact]
    public void Button_disabled_while_hidden_looks_disabled_when_it_is_shown()
    {
        var view = new PageView();
        view.Create();
        var button = view.Find<VKUIButtonComponent>("Later");
        // The button has not been active yet, so its look must follow from its state when it
        // appears, not from the moment of the change.
        button.IsEnabled = false;
        button.Transform.Parent!.SceneObject.SetActive(true);
        Step(1);
        Assert.Equal(VKUIButtonColor.State.Disabled, button.buttonColor!.state);
        button.IsEnabled = true;
        // Without a step in between, the colour state must change immediately.
        Assert.Equal(VKUIButtonColor.State.Normal, button.buttonColor.state);
    }

    [Fact]
    public void Unlocking_all_buttons_restores_their_state_after_repeated_locking()
    {
        var view = new PageView();
        view.Create();
        // One button is disabled beforehand, so an unlock that simply enabled everything would
        // fail.
        view.Find<VKUIButtonComponent>("Other").IsEnabled = false;
        var before = Describe();
        GUIViewUtils.SetDisabledModeAll(childrenOfView: true);
        var locked = Describe();
        // The buttons are already disabled by the first lock. If the second saved that as the
        // state to restore, they would stay disabled after the unlock.
        GUIViewUtils.SetDisabledModeAll(childrenOfView: true);
        GUIViewUtils.ClearDisabledModeAll();

        Assert.DoesNotContain("True", locked);
        // Guards against a view in which nothing was enabled, where the other assertions would
        // prove nothing.
        Assert.Contains("True", before);
        Assert.Equal(before, Describe());

        // Lists name, state and collider state of the buttons, hidden ones included. Any True in
        // the text means that something still accepts input.
        string Describe()
        {
            var buttons = view.RootObject!.GetComponentsInChildren<VKUIButtonComponent>(includeInactive: true);
            return string.Join(' ', buttons.Select(static button
                => $"{button.SceneObject.Name} {button.IsEnabled} {button.SceneObject.GetComponent<BoxCollider>()?.Enabled}"));
        }
    }

    [Fact]
    public void Buttons_for_a_selected_building_rise_one_after_another()
    {
        AddTemplate("Test/Row", """<Object><Button name="First" text="一"/><Button name="Second" text="二"/></Object>""");
        new RowView().Create();
        // The buttons must rise from below -90, so this serves as the lower bound for the first
        // comparison.
        var last = (First: -90f, Second: -90f);
        for (var i = 0; i < 3; i++)
        {
            World.Step(0.02f);
            var now = (First: GetHeight("First"), Second: GetHeight("Second"));
            // In each of the three frames, both buttons must be higher than before, the first
            // ahead of the second, and both still below their final height of 0.
            Assert.True(last.First < now.First && last.Second < now.Second && now.Second < now.First && now.First < 0,
                $"{last} are the previous heights. Both must increase, the first one ahead, but the new heights are {now}");
            last = now;
        }
        Step(0.3f);
        Assert.Equal((0, 0), (GetHeight("First"), GetHeight("Second")));

        static float GetHeight(string button) => Scene.Find(button)!.Transform.LocalPosition.Y;
    }

    [Fact]
    public void Screen_fades_out_with_a_text_and_fades_in_again()
    {
        GUIViewUtils.FadeOutScreen("その夜……");
        Step(1);
        var cover = Scene.Find("Cover")!.GetComponent<Panel>()!;
        Assert.Equal((1, "その夜……"), (cover.Alpha, cover.SceneObject.GetComponentInChildren<Label>()!.Text));
        GUIViewUtils.FadeInScreen();
        Step(1);
        // The cover must be removed, not just transparent, once the screen is visible again.
        Assert.Null(Scene.Find("Cover"));
    }

    private class PageView : GUIStackableView
    {
        public PageView() => TemplatePathList.Add("Test/Window");

        /// <summary>
        /// Includes inactive children, so that tests can reach Later. A wrong name gives null,
        /// which only fails where the result is used.
        /// </summary>
        public T Find<T>(string name) where T : Component => RootObject!.GetComponentInNamedChild<T>(name, includeInactive: true)!;
    }

    private class SecondView : PageView;

    private class ThirdView : PageView;

    private class RowView : GUIGroupButtonView
    {
        public RowView() => TemplatePathList.Add("Test/Row");
    }

    private class ListView : GUIStackableView
    {
        public ListView() => TemplatePathList.Add("Test/List");

        /// <summary>
        /// The rows are created after the base call, when the window's own creation steps are done.
        /// </summary>
        protected override void OnCreated()
        {
            base.OnCreated();
            new Rows(this).Create();
        }
    }

    private class Rows(GUIWindowedView view) : GUICameraScrollListSubview(view, ScrollType.VERTICAL, false, GUITemplatePaths.CAMERA_SCROLL)
    {
        /// <summary>
        /// Creates 20 rows from a template that the test must register before it opens the list.
        /// </summary>
        protected override void GenerateElements()
        {
            for (var i = 0; i < 20; i++)
                AddChild(CreateScrollElement(i, "Row", Resources2.LoadPrefab("Test/Row", allowNull: false)!), false);
        }
    }
}
