/*
 * Shows the prizes of a tournament, and on a second page those of a season, with a button on each
 * page that replaces it by the other. The tournament page is native: OnPerform creates the view,
 * Initialize fills the player's header, and the subview makes a row for each entry of TermPrizes,
 * whose component adds a child for each item. The season page is a web view that gets its address
 * in the constructor. ShowIcon and ShowContents are static, so that other components can use them
 * without a prize row.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the prizes of a tournament for each number of won rounds.</summary>
public class TournamentPrizeUIAction : GUISharedViewAction<TournamentPrizeUIView>
{
    private readonly TournamentCurrentData currentData;

    public TournamentPrizeUIAction(TournamentCurrentData currentData)
    {
        this.currentData = currentData;
        OnClick("SeasonPrizeButton", () => View.ReplaceBy(() => new TournamentSeasonPrizeUIAction(currentData).Perform()));
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.Initialize(currentData);
    }
}

public class TournamentPrizeUIView : GUIStackableView
{
    public TournamentPrizeUIView() => TemplatePathList.Add(GUITemplatePaths.TOURNAMENT_PRIZE);

    public TournamentPrizeSubview? Subview { get; private set; }

    protected override bool IsEnableWindowTitle => false;
    protected override bool IsEnableFooter => false;
    protected override bool IsEnableFooterGauges => false;

    public void Initialize(TournamentCurrentData currentData)
    {
        // While the player has a round, the class and the starting rating of that tournament are
        // shown. Otherwise term is null, and his current class and rating take their place.
        var term = currentData.HasRound ? currentData.Term?.TermUser : null;
        var value = term?.TournamentClass ?? currentData.TournamentUser.TournamentClass;
        // Without a leader card, nothing is added to the grid.
        if (Player.LeaderCard is { } leader)
            UIUtils.AddCardBoxElement(RootObject!.GetComponentInNamedChild<Grid>("LeaderCardGrid", includeInactive: true)!, leader);
        // Only the sprite of the current round is visible: with a TotalRount of 3 and Round 2,
        // that is RoundSprite2. Without a term the range is empty, so its lambda never runs and
        // term isn't read as null.
        UpdateProperties([
            PlainText("MyNameLabel", Player.Name),
            .. TournamentMainUIView.GetClassViewInfos("MyClass", value, isSmall: true),
            Text("MyClassLabel", UIUtils.GetName(value)),
            Text("MyRateLabel", (term?.StartTournamentRate ?? currentData.TournamentUser.TournamentRate).ToString()),
            Visible("RoundSprites", term != null),
            Text("CautionLabel", UIStrings.Get("TOURNAMENT_PRIZE_CAUTION")),
            .. Enumerable.Range(1, term?.TotalRount ?? 0).Select(round => Visible("RoundSprite" + round, round == term!.Round)),
        ]);
        Subview = new TournamentPrizeSubview(this, currentData);
        Subview.Create();
    }
}

public class TournamentPrizeSubview(GUIWindowedView view, TournamentCurrentData currentData)
    : GUIRecordListSubview<TournamentPrizeSubview.Prize>(view, GUITemplatePaths.TOURNAMENT_PRIZE_SCROLL)
{
    public record Prize(TournamentTermPrizeKey Key, ItemSet ItemSet);

    protected override IEnumerable<Prize> GetRecords() => currentData.TermPrizes.Select(static entry => new Prize(entry.t1, entry.t2));

    protected override long GetId(Prize record) => record.Key.GetHashCode();

    protected override string GetRowTemplatePath(Prize record) => GUITemplatePaths.TOURNAMENT_PRIZE_SCROLL_ITEM;

    protected override void FillRow(SceneObject row, Prize record) => row.GetComponent<TournamentPrizeItemComponent>()!.Initialize(record.Key.WinCount, record.ItemSet);
}

public class TournamentPrizeItemComponent : Component
{
    [TemplateField] private SpriteWidget resultIcon;
    [TemplateField] private Grid childGrid;
    [TemplateField] private int resultIconWidth = 96;

    public void Initialize(int winCount, ItemSet itemSet)
    {
        ShowIcon(resultIcon, UIUtils.GetTournamentResultIconName(winCount), resultIconWidth);
        ShowContents(childGrid, itemSet);
    }

    internal static void ShowContents(Grid grid, ItemSet itemSet)
    {
        // The items are added in the order of their sort value, which decides their places in the
        // row.
        foreach (var content in itemSet.Contents.OrderBy(ScoreEventPrizeItemComponent.GetSortValue))
            UIUtils.AddTemplate(grid, GUITemplatePaths.TOURNAMENT_PRIZE_SCROLL_ITEM_CHILD).GetComponent<TournamentPrizeItemChildComponent>()!.Initialize(content);
        // Must come after the loop, because it arranges the children that the grid has by then.
        UIUtils.ArrangeInRow(grid);
    }

    /// <summary>Shows an icon with the given width and its own proportions.</summary>
    internal static void ShowIcon(SpriteWidget icon, string name, int width)
    {
        icon.SpriteName = name;
        // Gives the icon the size of the new sprite. Without this step, the next line would take
        // its proportions from the size that the icon had before.
        icon.MakePixelPerfect();
        // A sprite of 200 by 100 with a width of 96 gets the height 100 * 96 / 200 = 48. Math.Max
        // prevents a division by zero if the sprite has no width.
        icon.Size = new(width, icon.Size.Y * width / Math.Max(1, icon.Size.X));
    }
}

public class TournamentPrizeItemChildComponent : Component
{
    [TemplateField] private Grid iconGrid;
    [TemplateField] private Label nameLabel;

    public void Initialize(ItemSet.Content content)
    {
        nameLabel.Text = UIUtils.GetDescription(content, false, false);
        UIUtils.AddCardBoxElement(iconGrid, content.CreateBoxElem());
    }
}

/// <summary>The page with the prizes of a season.</summary>
public class TournamentSeasonPrizeUIAction : GUISharedViewAction<TournamentSeasonPrizeUIView>
{
    public TournamentSeasonPrizeUIAction(TournamentCurrentData currentData)
    {
        View.SetTitleAndURL(URLType.TournamentSeasonPrize);
        // Each of the two pages creates the other inside a lambda, at the click. If both
        // constructors did so directly, they would call each other without end.
        OnClick("TermPrizeButton", () => View.ReplaceBy(() => new TournamentPrizeUIAction(currentData).Perform()));
    }
}

public class TournamentSeasonPrizeUIView : GUIWebView
{
    protected override bool IsChangeCloseToHome => true;
}
