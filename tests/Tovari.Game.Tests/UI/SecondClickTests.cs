/*
 * Simulates taps, key presses and fingers on windows that open one after another, and counts how
 * many of them reach a button. Open puts the template with the button "Choice" into the given
 * window, so one screen position, measured once, also hits the button of the next window. Handlers
 * on ClickEvent count the answers in local variables. The outcome depends on the pauses, which the
 * tests set through Step, World.Step and Input.
 */
using System.Numerics;

namespace Tovari;

/// <summary>Tests which clicks are ignored as unintended, such as the second one of a double click.</summary>
public sealed class SecondClickTests : UITest
{
    public SecondClickTests() => AddTemplate("Test/Choice", """<Panel><Button name="Choice" text="選ぶ"/></Panel>""");

    /// <summary>The window that an unintended click could hit.</summary>
    public enum NextWindow
    {
        Question,
        Message,
        Page,
        /// <summary>A page that was already open behind a popup. The first click closes the popup.</summary>
        PageBehindPopup,
    }

    /// <summary>
    /// The first click opens the window, or closes the popup in front of the page, and the others
    /// must be ignored. At 0.25 s a Question has to withstand two further clicks but a Page just
    /// one, so the page gets only 2 clicks there.
    /// </summary>
    [Theory]
    [InlineData(NextWindow.Question, 0.1f, 3)]
    [InlineData(NextWindow.Question, 0.25f, 3)]
    [InlineData(NextWindow.Page, 0.02f, 3)]
    [InlineData(NextWindow.Page, 0.25f, 2)]
    [InlineData(NextWindow.PageBehindPopup, 0.02f, 3)]
    [InlineData(NextWindow.PageBehindPopup, 0.25f, 2)]
    public void Repeated_clicks_do_not_confirm_a_window_that_has_just_opened(NextWindow next, float pause, int clicks)
    {
        var answers = 0;
        // The page is opened before the popup, so that it lies behind it.
        if (next == NextWindow.PageBehindPopup)
            OpenNext(next).ClickEvent += _ => answers++;
        var clicked = Open(next == NextWindow.PageBehindPopup ? new GUISinglePopupView() : new PageView());
        if (next != NextWindow.PageBehindPopup)
            clicked.ClickEvent += _ => OpenNext(next).ClickEvent += _ => answers++;
        Step(1);
        var pixel = GetScreenPosition(clicked);
        Input.Tap(pixel, clicks, pause);
        Assert.Equal(0, answers);
        // After half a second of rest a click counts again, which also shows that the earlier ones
        // hit the right place and were really ignored.
        Step(0.5f);
        Input.Tap(pixel);
        Assert.Equal(1, answers);
    }

    [Fact]
    public void Click_after_a_long_frame_does_not_confirm_a_new_window()
    {
        var answers = 0;
        var clicked = Open(new PageView());
        clicked.ClickEvent += _ => Open(new GUISinglePopupView()).ClickEvent += _ => answers++;
        Step(1);
        var pixel = GetScreenPosition(clicked);
        Input.Tap(pixel);
        // One short frame follows the click, then a single frame lasts a whole second. The time
        // that has passed must not be enough by itself to make the new window accept a click.
        World.Step(0.02f);
        World.Step(1);
        Input.Tap(pixel);
        Assert.Equal(0, answers);
    }

    [Fact]
    public void Click_is_ignored_just_after_a_window_has_opened_by_itself()
    {
        var answers = 0;
        var pixel = GetScreenPosition(Open(new PageView()));
        Step(1);
        Input.Tap(pixel);
        Step(1);
        // No click opens this window, and the last tap is a second old, so the protection must
        // count from the opening. It covers the tap after 0.2 s but not the one another 0.2 s
        // later.
        OpenNext(NextWindow.Page).ClickEvent += _ => answers++;
        Step(0.2f);
        Input.Tap(pixel);
        Assert.Equal(0, answers);
        Step(0.2f);
        Input.Tap(pixel);
        Assert.Equal(1, answers);
    }

    /// <summary>The player clicks about four times per second. The expected value is the number of clicks that are ignored.</summary>
    [Theory]
    [InlineData(NextWindow.Page, 1)]
    [InlineData(NextWindow.Message, 1)]
    [InlineData(NextWindow.Question, 2)]
    public void Steady_clicking_is_accepted_after_one_or_two_ignored_clicks(NextWindow next, int expected)
    {
        // Starts at -1 because the counter also rises after the click that is accepted. With one
        // ignored click it goes from -1 to 0, and the answer takes it to 1 and ends the loop. If
        // no click is accepted, the loop gives up at 9, after ten taps.
        var (ignoredClicks, isAnswered) = (-1, false);
        var clicked = Open(new PageView());
        clicked.ClickEvent += _ => OpenNext(next).ClickEvent += _ => isAnswered = true;
        Step(1);
        var pixel = GetScreenPosition(clicked);
        Input.Tap(pixel);
        for (; !isAnswered && ignoredClicks < 9; ignoredClicks++)
        {
            Input.Wait(0.16f);
            Input.Tap(pixel);
        }
        Assert.Equal(expected, ignoredClicks);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Enter_right_after_an_answer_does_not_confirm_the_next_dialog(bool isClick)
    {
        var payments = 0;
        var payment = new MessageBoxUIAction("", "90?", () => payments++, MessageBoxType.OkCancel);
        new MessageBoxUIAction("", "?", () => payment.Perform(), MessageBoxType.OkCancel).Perform();
        Step(1);
        if (isClick)
        {
            Click<MessageBoxUIView>("OkButton");
            Step(0.05f);
        }
        else
            PressEnter();
        PressEnter();
        // The created view proves that the first dialog was answered; the next Enter came too
        // early to pay.
        Assert.Equal((true, 0), (payment.View.IsCreated, payments));
        Step(0.6f);
        PressEnter();
        Assert.Equal(1, payments);

        // Takes 0.1 s: the key is down for 0.05 s and up for as long, so that each call is a
        // separate press.
        void PressEnter()
        {
            World.Module<InputDevices>().PressKey(Key.Enter);
            Step(0.05f);
            World.Module<InputDevices>().ReleaseKey(Key.Enter);
            Step(0.05f);
        }
    }

    /// <summary>Two quick clicks count as one. With a longer pause between them, both count.</summary>
    [Theory]
    [InlineData(0.25f, 0.25f, 12)]
    [InlineData(0.05f, 0.4f, 6)]
    public void In_a_series_of_buttons_every_click_or_double_click_counts_once(float pause, float rest, int expected)
    {
        var answers = 0;
        var pixel = GetScreenPosition(OpenNext());
        Step(1);
        // Six rounds of two taps make 12 clicks. With 0.25 s inside a pair all of them count; with
        // 0.05 s a pair counts once, which leaves 6.
        for (var i = 0; i < 6; i++)
        {
            Input.Tap(pixel, times: 2, pause);
            Step(rest);
        }
        Assert.Equal(expected, answers);

        VKUIButtonComponent OpenNext()
        {
            var button = Open(new PageView());
            // Has to be set on each new button, because every answer opens another page, whose
            // button the next tap hits.
            button.AllowsRepeatedClicks = true;
            button.ClickEvent += _ =>
            {
                answers++;
                OpenNext();
            };
            return button;
        }
    }

    [Fact]
    public void Series_of_quick_clicks_does_not_confirm_the_final_question()
    {
        var (answers, payments) = (0, 0);
        var pixel = GetScreenPosition(OpenNext());
        Step(1);
        // Ten taps at most are allowed for five answers, so ignored ones can't make the loop
        // endless. The fifth answer opens the question instead of another page.
        for (var i = 0; i < 10 && answers < 5; i++)
        {
            Input.Tap(pixel);
            Step(0.2f);
        }
        Input.Tap(pixel, times: 2, pause: 0.25f);
        Assert.Equal((5, 0), (answers, payments));

        VKUIButtonComponent OpenNext()
        {
            var button = Open(new PageView());
            button.AllowsRepeatedClicks = true;
            button.ClickEvent += _ =>
            {
                if (++answers < 5)
                    OpenNext();
                else
                    Open(new GUISinglePopupView()).ClickEvent += _ => payments++;
            };
            return button;
        }
    }

    [Fact]
    public void Two_clicks_on_the_back_button_go_back_two_pages()
    {
        GUIWindowedView[] pages = [new PageView(), new SecondPageView(), new ThirdPageView()];
        foreach (var page in pages)
        {
            Open(page);
            Step(1);
        }
        // Both taps use the position on the third page, so the back button of the second page must
        // be in the same place.
        var back = GetScreenPosition(pages[2].Window!.BackUIButton!);
        Input.Tap(back, times: 2);
        Step(1);
        Assert.Equal([pages[0]], GUIView.CreatedViews);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Two_fingers_that_zoom_on_a_button_do_not_click_it(int first)
    {
        var answers = 0;
        var button = Open(new PageView());
        button.ClickEvent += _ => answers++;
        Step(1);
        var (devices, pixel) = (World.Module<InputDevices>(), GetScreenPosition(button));
        for (var finger = 0; finger < 2; finger++)
        {
            devices.PressFinger(finger, pixel);
            World.Step(0.02f);
        }
        // The fingers move apart in ten steps, up to 20 pixels each way; afterwards "first"
        // decides which one is lifted first.
        for (var distance = 2; distance <= 20; distance += 2)
        {
            devices.MoveFinger(0, pixel - new Vector2(distance, 0));
            devices.MoveFinger(1, pixel + new Vector2(distance, 0));
            World.Step(0.02f);
        }
        devices.LiftFinger(first);
        World.Step(0.02f);
        devices.LiftFinger(1 - first);
        Step(1);
        Assert.Equal(0, answers);

        Input.Tap(pixel);
        Assert.Equal(1, answers);
    }

    /// <param name="rest">Time between the press and the movement, in seconds.</param>
    [Theory]
    [InlineData(0.05f, 0.1f)]
    [InlineData(0.05f, 0.005f)]
    [InlineData(0.6f, 0.1f)]
    public void Drag_of_a_list_does_not_click_the_button_under_the_finger(float rest, float seconds)
    {
        var clicks = 0;
        var button = Open(new PageView());
        button.ClickEvent += _ => clicks++;
        button.SceneObject.GetComponentInParent<Panel>()!.SceneObject.AddComponent<ScrollView>();
        Step(1);
        var pixel = GetScreenPosition(button);
        Input.Press(pixel);
        Input.Wait(rest);
        // A pressed button is drawn smaller, so this makes sure that the press has arrived before
        // the drag has to cancel it.
        Assert.True(button.Transform.LocalScale.Y < 1);
        Input.Move(pixel + new Vector2(0, 16), seconds);
        Input.Release();
        Input.Wait(0.5f);
        Assert.Equal((0, 1), (clicks, button.Transform.LocalScale.Y));

        Input.Tap(pixel);
        Assert.Equal(1, clicks);
    }

    private static VKUIButtonComponent OpenNext(NextWindow next) => Open(next switch
    {
        NextWindow.Question => new GUISinglePopupView(),
        NextWindow.Message => new MessageBoxUIView(),
        _ => new SecondPageView(),
    });

    /// <summary>Opens a window that contains the button "Choice". Returns this button.</summary>
    private static VKUIButtonComponent Open(GUIWindowedView view)
    {
        // The path has to be in the list before Create builds the window.
        view.TemplatePathList.Add("Test/Choice");
        view.Create();
        return view.RootObject!.GetComponentInNamedChild<VKUIButtonComponent>("Choice")!;
    }

    /// <summary>
    /// The var pattern matches any value and merely names the result, so "default" is never
    /// returned. Only X and Y are kept.
    /// </summary>
    private static Vector2 GetScreenPosition(Component component)
        => GameEnvironment.GetNGUICamera()!.WorldToScreen(component.Transform.Position) is var pixel ? new Vector2(pixel.X, pixel.Y) : default;

    private class PageView : GUIStackableView;

    private class SecondPageView : PageView;

    private class ThirdPageView : PageView;
}
