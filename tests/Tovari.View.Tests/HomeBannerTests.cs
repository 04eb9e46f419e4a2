namespace Tovari;

[Collection("Clock")]
public sealed class HomeBannerTests : SessionStage
{
    [Fact]
    public void Without_an_event_nothing_lies_over_the_town()
    {
        var home = GUIViewNGUI.GetFirstView<BuildMainUIView>()!;
        var strip = home.RootObject!.GetComponentInNamedChild<BoxCollider>("BannerStrip", includeInactive: true)!;
        WaitUntil(() => strip.IsRunning);

        Master<ScoreEventStoryChapter>.ForceClearAll();
        home.RootObject!.GetComponentInChildren<AppealBannerButtonComponent>(includeInactive: true)!.Show();
        Step(0.5f);
        Assert.False(strip.IsRunning);
    }
}
