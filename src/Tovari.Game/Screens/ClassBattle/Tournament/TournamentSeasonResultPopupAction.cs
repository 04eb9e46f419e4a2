using Tovari.Engine;

namespace Tovari;

/// <summary>How a season ended for the player, and where he begins the next one.</summary>
public class TournamentSeasonResultPopupAction : GUISharedViewAction<TournamentSeasonResultPopupView>
{
    private readonly TournamentSeasonResultPopupData data;

    public TournamentSeasonResultPopupAction(TournamentSeasonResultPopupData data)
    {
        this.data = data;
        View.WindowTitle = UIUtils.DateTermToSuperSimpleString(data.StartDate, data.EndDate) + " シーズン結果発表";
        OnClick("CloseButton", View.Close);
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.Initialize(data);
    }
}

public class TournamentSeasonResultPopupView : GUIPopupView
{
    public TournamentSeasonResultPopupView()
    {
        WindowType = PopupWindowType.Large;
        TemplatePathList.Add(GUITemplatePaths.TOURNAMENT_SEASON_RESULT);
    }

    public void Initialize(TournamentSeasonResultPopupData data)
    {
        var isFirst = data.Rank == 1;
        UpdateProperties([
            new GUIViewInfo { Name = "PlayerNameLabel", Text = Player.Name, SupportEncoding = false },
            new GUIViewInfo { Name = "LastRateLabel", Text = data.LastRate.ToString() },
            new GUIViewInfo { Name = "RankLabel", Text = data.Rank.ToString(), Visible = !isFirst },
            new GUIViewInfo { Name = "RankRibbon", Visible = !isFirst },
            new GUIViewInfo { Name = "RankIcon", Visible = isFirst },
            new GUIViewInfo { Name = "BestRateLabel", Text = data.BestRate.ToString() },
            new GUIViewInfo { Name = "BestClassLabel", Text = UIUtils.GetName(data.BestClass) },
            .. TournamentMainUIView.GetClassRecords("BestClass", data.BestClass, isSmall: false),
            new GUIViewInfo { Name = "NextRateLabel", Text = data.NextRate.ToString() },
            new GUIViewInfo { Name = "NextClassLabel", Text = UIUtils.GetName(data.NextClass) },
            .. TournamentMainUIView.GetClassRecords("NextClass", data.NextClass, isSmall: false),
        ]);
    }
}
