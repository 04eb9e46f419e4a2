/*
 * Shows the league's rules as a series of pictures to page through. The action binds the arrows to
 * the picture subview, which loads what its CSV setting names. When the subview changes page, its
 * event makes the view refresh the arrows and the counter.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Explains the rules of the league with pictures.</summary>
public class LeagueSummaryUIAction(LeagueCurrentData currentData) : LeagueDetailUIAction<LeagueSummaryUIView>(currentData, checkLeagueEndDate: false)
{
    protected override void OnPerformMain(SceneObject? sender) => UpdateProperties([
        Button("RightArrowButton", () => View.Subview!.OnPressedArrow(1)),
        Button("LeftArrowButton", () => View.Subview!.OnPressedArrow(-1)),
        Button("MainButton", static () => TournamentMainUIAction.CreateAndPerform()),
    ]);
}

public class LeagueSummaryUIView : LeagueDetailUIView
{
    public LeagueSummarySelecterSubview? Subview { get; private set; }

    public override string TabName => "SummaryButton";

    public override void AddMainContentsPrefabPath() => TemplatePathList.Add(GUITemplatePaths.LEAGUE_SUMMARY);

    public void UpdateView()
    {
        // The index starts at 0. With 4 pictures, index 0 shows "～1/4～" and only the right arrow,
        // and index 3 shows "～4/4～" and only the left one.
        var (page, count) = (Subview!.LastUpdatedIndex, Subview.ContentsCount);
        UpdateProperties([
            Visible("LeftArrowButton", page > 0),
            Visible("RightArrowButton", page < count - 1),
            Text("CounterLabel", $"～{page + 1}/{count}～"),
        ]);
    }

    protected override void OnCreatedMainContents()
    {
        Subview = new LeagueSummarySelecterSubview(this, FirstordefaultComponent<UISortedGrid>()?.SceneObject);
        // Subscribed before Create so that no update during creation is missed. The direct call
        // below sets the first state even if no event was raised.
        Subview.ViewUpdateEvent += _ => UpdateView();
        Subview.Create();
        UpdateView();
    }
}

public class LeagueSummarySelecterSubview(GUIViewNGUI view, SceneObject? contentObject) : GUITextureScrollSubview(view, contentObject)
{
    protected override string SETTING_DIR => "UI/UIResource/UIImages/";

    protected override string SETTING_CSV => "league_summary_images.csv";
}
