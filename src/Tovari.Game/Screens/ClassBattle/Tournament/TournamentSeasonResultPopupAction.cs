/*
 * Presents a finished season's figures from a single data object, without requests of its own. The
 * action puts the season's dates into the title and registers the close button; once performed, it
 * creates the view and passes the data on. The view then fills in the last, best and next values
 * in one update.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the player's result in a season, and the class in which he starts the next one.</summary>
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
        // The view has to exist before Initialize updates its labels and sprites.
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
        // First place is shown by an icon alone; from rank 2 on, the ribbon and the number take
        // its place.
        var isFirst = data.Rank == 1;
        UpdateProperties([
            PlainText("PlayerNameLabel", Player.Name),
            Text("LastRateLabel", data.LastRate.ToString()),
            Text("RankLabel", data.Rank.ToString(), !isFirst),
            Visible("RankRibbon", !isFirst),
            Visible("RankIcon", isFirst),
            Text("BestRateLabel", data.BestRate.ToString()),
            Text("BestClassLabel", UIUtils.GetName(data.BestClass)),
            .. TournamentMainUIView.GetClassViewInfos("BestClass", data.BestClass, isSmall: false),
            Text("NextRateLabel", data.NextRate.ToString()),
            Text("NextClassLabel", UIUtils.GetName(data.NextClass)),
            .. TournamentMainUIView.GetClassViewInfos("NextClass", data.NextClass, isSmall: false),
        ]);
    }
}
