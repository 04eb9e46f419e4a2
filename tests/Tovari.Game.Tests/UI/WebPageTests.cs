/*
 * Drives the window that shows text pages, as a player would: an action opens it, Step lets the UI
 * run, and the test then follows links or clicks "BackButton" and compares the text shown.
 * GUIView.CreatedViews tells which windows are open. Some tests read pages without a server.
 * Others pass through RunWithServer, which points the static settings at a local ContentServer for
 * the length of one callback, and there WaitUntil replaces fixed steps because answers arrive
 * later.
 */
using System.Text;
using Tovari.Engine;

namespace Tovari;

public sealed class WebPageTests : UITest
{
    [Fact]
    public void Back_button_returns_through_the_pages_and_then_closes_the_window()
    {
        new GUIWebViewAction(URLType.TermsOfService).Perform();
        Step(1);
        var view = Assert.IsType<GUIWebView>(Assert.Single(GUIView.CreatedViews));
        var page = view.RootObject!.GetComponentInChildren<VKUIWebViewComponent>()!;
        // Kept as the reference value: after going back, the page must show exactly this text
        // again.
        var first = page.text!.Text;
        page.FollowLink("Privacypolicy");
        Assert.NotEqual(first, page.text.Text);
        GoBack();
        Assert.Equal(first, page.text.Text);
        GoBack();
        Assert.Empty(GUIView.CreatedViews);

        // Looks the button up again for each click, then steps the UI so that the click has taken
        // effect before the next check. The first call returns from the privacy policy to the
        // terms, the second finds no earlier page and closes the window.
        void GoBack()
        {
            view.RootObject.GetComponentInNamedChild<VKUIButtonComponent>("BackButton")!.Click();
            Step(1);
        }
    }

    [Fact]
    public void Back_button_closes_the_window_after_a_link_back_to_the_first_page()
    {
        new GUIWebViewAction(URLType.TermsOfService).Perform();
        Step(1);
        var view = Assert.Single(GUIView.CreatedViews);
        var page = view.RootObject!.GetComponentInChildren<VKUIWebViewComponent>()!;
        page.FollowLink(nameof(URLType.Privacypolicy));
        page.FollowLink(nameof(URLType.TermsOfService));
        // Two links were followed, yet one click must close the window: arriving at the first page
        // again leaves nothing to go back to. With a plain history of terms, policy, terms, this
        // click would only lead to the policy.
        view.RootObject.GetComponentInNamedChild<VKUIButtonComponent>("BackButton")!.Click();
        Step(1);
        Assert.Empty(GUIView.CreatedViews);
    }

    [Fact]
    public void Privacy_policy_links_back_to_the_terms_because_the_consent_dialog_has_no_back_button()
    {
        new TermsOfServiceConfirmUIAction(static () => { }, static () => { }).Perform();
        Step(1);
        var page = Assert.Single(GUIView.CreatedViews).RootObject!.GetComponentInChildren<VKUIWebViewComponent>()!;
        var terms = page.text!.Text!;
        Assert.Contains("[url=Privacypolicy]", terms);
        page.FollowLink("Privacypolicy");
        Assert.Contains("[url=TermsOfService]", page.text.Text);
        // This link is the only way back to the terms in this dialog, so the text must match the
        // one remembered at the start.
        page.FollowLink("TermsOfService");
        Assert.Equal(terms, page.text.Text);
    }

    [Theory]
    [InlineData(URLType.Help)]
    [InlineData(URLType.Help_League)]
    [InlineData(URLType.Help_Tournament)]
    [InlineData(URLType.Help_Story_Time)]
    [InlineData(URLType.News_League_Season)]
    [InlineData(URLType.TournamentSeasonPrize)]
    [InlineData(URLType.RaidBossEvent_Strategy)]
    public void Pages_opened_by_buttons_are_readable_without_a_connection(URLType type)
    {
        new GUIWebViewAction(type).Perform();
        Step(1);
        var page = Assert.Single(GUIView.CreatedViews).RootObject!.GetComponentInChildren<VKUIWebViewComponent>()!;
        // The message is looked up by its key, so the test keeps working when the wording changes.
        Assert.DoesNotContain(UIStrings.Get("PAGE_NEEDS_NETWORK"), page.text!.Text);
    }

    [Theory]
    [InlineData(URLType.Help)]
    [InlineData(URLType.Help_League)]
    [InlineData(URLType.News_League_Season)]
    [InlineData(URLType.ScoreEvent_Help)]
    [InlineData(URLType.RaidBossEvent_Help)]
    public void Pages_that_continue_below_the_window_do_not_look_complete(URLType type)
    {
        new GUIWebViewAction(type).Perform();
        Step(1);
        var page = Assert.Single(GUIView.CreatedViews).RootObject!.GetComponentInChildren<VKUIWebViewComponent>()!;
        // The lower edge of the scroll view is the limit below which text is cut off. Y grows
        // upwards here, so lines further down have smaller values.
        var (text, lowerEdge) = (page.text!, page.SceneObject.GetComponentInChildren<ScrollView>()!.View.Min.Y);
        // A line counts as visible while its bottom, raised by one font size, is above the edge.
        // With an edge at -200 and a font size of 20, a bottom at -215 still counts (-195), but
        // one at -225 doesn't (-205). The first line that fails and all after it are hidden, so
        // with 3 hidden lines the last visible one is at index ^4.
        var hiddenLines = text.Layout.Lines.SkipWhile(line => text.Transform.LocalPosition.Y + line.Bottom + text.Layout.ShownFontSize > lowerEdge).ToList();
        // There is no scroll bar. If the last visible line is the blank one before a heading, nothing indicates that more text follows.
        Assert.True(hiddenLines.Count == 0 || text.Layout.Lines[^(hiddenLines.Count + 1)].Width > 0);
    }

    [Theory]
    [InlineData(UIActionType.OthersMenuUIAction, true)]
    [InlineData(UIActionType.MaintCloseButton, false)]
    public void News_links_open_menus_but_trigger_no_other_actions(UIActionType type, bool isOpen)
    {
        new GUIWebViewAction(URLType.News).Perform();
        Step(1);
        var page = Assert.Single(GUIView.CreatedViews);
        // The link carries the number of the action type, not its name.
        page.RootObject!.GetComponentInChildren<VKUIWebViewComponent>()!.FollowLink("game://transition?type=" + (int)type);
        Step(1);
        // Exactly one view must exist in both cases. An opened menu takes the place of the page
        // instead of lying on top of it, and a refused action leaves the same page open.
        Assert.Equal(isOpen, Assert.Single(GUIView.CreatedViews) != page);
    }

    [Fact]
    public void Pages_of_the_server_are_shown_unless_they_are_HTML()
    {
        using var server = new ContentServer();
        // The test relies on News requesting news_list.html and the terms requesting
        // agreement.html. The first page has a link and plain text, the agreement has an HTML tag,
        // which is what makes it unsuitable for display.
        server.Add("news_list.html", Encoding.UTF8.GetBytes("[url=news_2.html]祭りのお知らせ[/url]"));
        server.Add("news_2.html", Encoding.UTF8.GetBytes("大鍋杯が始まります。"));
        server.Add("news_3.html", Encoding.UTF8.GetBytes("門が直りました。"));
        server.Add("agreement.html", Encoding.UTF8.GetBytes("<html>利用規約</html>"));
        RunWithServer(server, () =>
        {
            var news = Open(URLType.News);
            WaitUntil(() => news.text!.Text!.Contains("祭り"));
            // Only the page that was requested last is shown.
            news.FollowLink("/tovari/news_3.html");
            // Followed without a step in between, so the request for news_3.html is still recent
            // when this one replaces it.
            news.FollowLink("/tovari/news_2.html");
            WaitUntil(() => news.text!.Text!.Contains("大鍋杯"));
            // This file was never added to the server, so the request fails.
            news.FollowLink("gone.html");
            // Both conditions are needed: an empty set alone could also mean that the request
            // hasn't started yet.
            WaitUntil(() => server.RequestedFiles.Contains("gone.html") && WWWWrapper.WWWWrapperSet.Count == 0);
            // One click must be enough to reach the list again, although three links were followed
            // since: neither the replaced page nor the missing one takes up a step of its own.
            GUIView.CreatedViews.Last().RootObject!.GetComponentInNamedChild<VKUIButtonComponent>("BackButton")!.Click();
            WaitUntil(() => news.text!.Text!.Contains("祭り"));

            var terms = Open(URLType.TermsOfService);
            // Read before waiting for the server, as the text that must survive its answer.
            var builtInText = terms.text!.Text;
            WaitUntil(() => server.RequestedFiles.Contains("agreement.html") && WWWWrapper.WWWWrapperSet.Count == 0);
            Assert.Equal(builtInText, terms.text.Text);
        });

        // Takes the last view because the news window can still be open when the terms are opened.
        // The short step leaves the waiting for the server to the caller.
        VKUIWebViewComponent Open(URLType type)
        {
            new GUIWebViewAction(type).Perform();
            Step(0.1f);
            return GUIView.CreatedViews.Last().RootObject!.GetComponentInChildren<VKUIWebViewComponent>()!;
        }
    }

    [Fact]
    public void News_are_reported_as_missing_only_after_the_server_has_answered()
    {
        // No files are added, so the request for the news list can't succeed.
        using var server = new ContentServer();
        RunWithServer(server, () =>
        {
            new GUIWebViewAction(URLType.News).Perform();
            var news = GUIView.CreatedViews.Last().RootObject!.GetComponentInChildren<VKUIWebViewComponent>()!;
            // Checked straight after opening, without a step, while the answer is still pending.
            // Reporting the page as missing at this point would be premature.
            Assert.DoesNotContain(UIStrings.Get("PAGE_MISSING"), news.text!.Text);
            WaitUntil(() => news.text.Text!.Contains(UIStrings.Get("PAGE_MISSING")));
            Assert.Contains("news_list.html", server.RequestedFiles);
        });
    }

    /// <summary>
    /// Runs the test with the network switched on and the given server as the source of static
    /// files. The finally block also runs when an assertion fails, so later tests don't inherit the
    /// address. Callers dispose of the server only after this method has returned.
    /// </summary>
    private static void RunWithServer(ContentServer server, Action test)
    {
        // Only the address is remembered and restored. UseNetWork is set to false at the end,
        // whatever it was before.
        var (settings, address) = (GameEnvironment.GetVokSettings(), ServerInfo.Settings.StaticServer);
        (settings.UseNetWork, ServerInfo.Settings.StaticServer) = (true, server.Address);
        try
        {
            test();
        }
        finally
        {
            (settings.UseNetWork, ServerInfo.Settings.StaticServer) = (false, address);
        }
    }
}
