/*
 * Opens web pages inside the game through GUIWebViewAction and reads them as a player would see
 * them. Each test performs the action, calls Step so that the view gets created, and only then
 * looks into GUIView.CreatedViews, where a single view is expected. From there the tests follow
 * links, press the back button or search the text.
 */
namespace Tovari;

public sealed class PageTests : InterfaceStage
{
    [Fact]
    public void Back_leads_through_the_pages_and_then_out()
    {
        new GUIWebViewAction(URLType.TermsOfService).Perform();
        Step(1);
        var view = Assert.IsType<GUIWebView>(Assert.Single(GUIView.CreatedViews));
        var page = view.RootObject!.GetComponentInChildren<VKUIWebViewComponent>()!;
        var first = page.text!.Text;
        page.Follow("Privacypolicy");
        Assert.NotEqual(first, page.text.Text);
        GoBack();
        Assert.Equal(first, page.text.Text);
        GoBack();
        Assert.Empty(GUIView.CreatedViews);

        // Looks the button up anew for each press; the step lets the change of page or the closing
        // take effect before the asserts.
        void GoBack()
        {
            view.RootObject.GetComponentInNamedChild<VKUIButtonComponent>("BackButton")!.Click();
            Step(1);
        }
    }

    [Theory]
    [InlineData(URLType.Help)]
    [InlineData(URLType.Help_League)]
    [InlineData(URLType.Help_Tournament)]
    [InlineData(URLType.Help_Story_Time)]
    [InlineData(URLType.News_League_Season)]
    [InlineData(URLType.TournamentSeasonPrize)]
    [InlineData(URLType.RaidBossEvent_Strategy)]
    public void What_a_button_opens_can_be_read_without_a_connection(URLType type)
    {
        new GUIWebViewAction(type).Perform();
        Step(1);
        var page = Assert.Single(GUIView.CreatedViews).RootObject!.GetComponentInChildren<VKUIWebViewComponent>()!;
        Assert.DoesNotContain(UIUtils.GetUIString("PAGE_NEEDS_NETWORK")!, page.text!.Text);
    }

    [Theory]
    [InlineData(UIActionType.OthersMenuUIAction, true)]
    [InlineData(UIActionType.MaintCloseButton, false)]
    public void News_lead_to_menus_and_to_nothing_else(UIActionType type, bool isOpen)
    {
        new GUIWebViewAction(URLType.News).Perform();
        Step(1);
        var page = Assert.Single(GUIView.CreatedViews);
        page.RootObject!.GetComponentInChildren<VKUIWebViewComponent>()!.Follow("game://transition?type=" + (int)type);
        Step(1);
        // Views are compared by reference: a menu replaces the news as the single view, while the
        // other link leaves the very same page open.
        Assert.Equal(isOpen, Assert.Single(GUIView.CreatedViews) != page);
    }
}
