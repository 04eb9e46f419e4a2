using Tovari.Engine;

namespace Tovari;

/// <summary>The base class of the league's pages: rules, classes and prizes.</summary>
public abstract class LeagueDetailUIAction<T> : GUISharedViewAction<T> where T : LeagueDetailUIView, new()
{
    /// <param name="checkLeagueEndDate">Whether to show a message instead of the page if the player is in no running league group.</param>
    protected LeagueDetailUIAction(LeagueCurrentData currentData, bool checkLeagueEndDate)
    {
        View.LeagueCurrentData = currentData;
        View.ShowEmpty = checkLeagueEndDate && !(currentData.Matching?.EndDate >= TimeService.UtcNow);
        if (!View.ShowEmpty)
        {
            View.AddMainContentsPrefabPath();
            SetMainContents(currentData);
        }
        Properties.Add(Visible("EmptyContent", View.ShowEmpty));
        Properties.Add(Text("EmptyLabel", UIStrings.Get("LEAGUE_WAITING"), View.ShowEmpty));
    }

    /// <summary>Returns the amount of a resource in a prize; 0 if there is none.</summary>
    protected static int GetPrizeAmount<TKey>(List<Pair<TKey, ItemSet>> prizes, TKey key, ResourceType type) where TKey : struct
    {
        var content = prizes.FindLast(prize => prize.t1.Equals(key)).t2?.Contents.Find(content => content.Data is ItemSet.ResourceData resource && resource.Type == type);
        if (content == null)
            LogService.LogWarning($"現在の階級の報酬に正しい報酬[{type}]が設定されていません");
        return content?.Amount.CurrentAmount ?? 0;
    }

    protected virtual void SetMainContents(LeagueCurrentData currentData)
    {
    }

    protected virtual void OnPerformMain(SceneObject? sender)
    {
    }

    protected sealed override void OnPerform(SceneObject? sender)
    {
        View.Create();
        if (!View.ShowEmpty)
            OnPerformMain(sender);
        var data = View.LeagueCurrentData;
        GUIControllerInfo[] tabs =
        [
            Button("SummaryButton", () => new LeagueSummaryUIAction(data).Perform()),
            Button("ClassButton", () => new LeagueClassUIAction(data).Perform()),
            Button("PrizeButton", () => new LeaguePrizeUIAction(data).Perform()),
        ];
        // The current page's own tab does nothing. Otherwise, the page would open again.
        UpdateProperties([
            Button("HelpButton", () => new GUIWebViewAction(URLType.Help_League).Perform(View.RootObject)),
            .. tabs.Where(tab => tab.Name != View.TabName),
        ]);
    }
}

public abstract class LeagueDetailUIView : GUIStackableView
{
    protected LeagueDetailUIView() => TemplatePathList.Add(GUITemplatePaths.LEAGUE_DETAIL_BASE);

    public LeagueCurrentData LeagueCurrentData { get; set; } = null!;

    /// <summary>Name of the button in the header that opens this page.</summary>
    public abstract string TabName { get; }

    public bool ShowEmpty { get; set; }

    protected override bool IsEnableWindowTitle => false;
    protected override bool IsEnableFooter => false;
    protected override bool IsEnableFooterGauges => false;

    public abstract void AddMainContentsPrefabPath();

    protected abstract void OnCreatedMainContents();

    protected override void OnCreated()
    {
        base.OnCreated();
        UpdateProperty(Visible(TabName + "_On", true));
        if (!ShowEmpty)
            OnCreatedMainContents();
    }
}
