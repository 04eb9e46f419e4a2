/*
 * Shows the player's class page: his class, rating and lootable resources at the top, and below
 * them a scrollable ladder of the classes. OnPerform creates the view and then calls Initialize,
 * which fills the labels and builds the subview from the same TournamentCurrentData. The subview
 * turns ClassRates into ladder entries and scrolls to the player's own class. The arrow buttons
 * work on that subview, and another button leaves for the season ranking.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the player's class, and the rating that he still needs for the next one.</summary>
public class TournamentClassUIAction : GUISharedViewAction<TournamentClassUIView>
{
    private const float SCROLL_DELTA = 0.5f;

    private readonly TournamentCurrentData currentData;

    public TournamentClassUIAction(TournamentCurrentData currentData)
    {
        this.currentData = currentData;
        OnClick("Group2Button", () =>
        {
            View.DestroyOrConfirm(destroyImmediate: true);
            TournamentSeasonRankingUIAction.Create(currentData);
        });
        // Subview is still null when this handler is connected. That is fine, because it is read
        // at the click, after OnPerform has run Initialize.
        OnClick("ArrowTopButton", () => View.Subview!.OnPressedArrow(-SCROLL_DELTA));
        OnClick("ArrowBottomButton", () => View.Subview!.OnPressedArrow(SCROLL_DELTA));
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.Initialize(currentData);
    }
}

public class TournamentClassUIView : GUIStackableView
{
    public TournamentClassUIView() => TemplatePathList.Add(GUITemplatePaths.TOURNAMENT_CLASS);

    public TournamentClassSubview? Subview { get; private set; }

    protected override bool IsEnableWindowTitle => false;
    protected override bool IsEnableFooter => false;
    protected override bool IsEnableFooterGauges => false;

    public void Initialize(TournamentCurrentData currentData)
    {
        var user = currentData.TournamentUser;
        // A resource that is missing from LootableResources shows its default amount. NextClass
        // and MaxClassLabel test the same value, so exactly one of them is visible.
        UpdateProperties([
            .. TournamentMainUIView.GetClassViewInfos("Class", user.TournamentClass, isSmall: false),
            Text("ClassLabel", UIUtils.GetName(user.TournamentClass)),
            Text("RateLabel", user.TournamentRate.ToString()),
            Text("GoldLabel", UIUtils.ToAmount(currentData.LootableResources.GetValueOrDefault(ResourceType.Gold))),
            Text("MilkLabel", UIUtils.ToAmount(currentData.LootableResources.GetValueOrDefault(ResourceType.Milk))),
            Visible("NextClass", user.NextTournamentClass != null),
            Visible("MaxClassLabel", user.NextTournamentClass == null),
        ]);
        if (user.NextTournamentClass is { } next)
        {
            // Becomes null if ClassRates has no entry for the next class, and the label then shows
            // "-". With a RateLow of 1200 and a rating of 1150, it shows 50.
            var missing = currentData.ClassRates.GetValueOrDefault(next)?.RateLow - user.TournamentRate;
            UpdateProperties([
                .. TournamentMainUIView.GetClassViewInfos("NextClass", next, isSmall: false),
                Text("NextClassLabel", UIUtils.GetName(next)),
                Text("NextRateLabel", missing?.ToString() ?? "-"),
            ]);
        }
        Subview = new TournamentClassSubview(this, currentData);
        Subview.Create();
    }
}

public class TournamentClassSubview(GUIWindowedView view, TournamentCurrentData currentData)
    : ClassLadderSubview(
        view, GUITemplatePaths.TOURNAMENT_CLASS_SCROLL, GUITemplatePaths.TOURNAMENT_CLASS_SCROLL_ITEM,
        currentData.ClassRates.Select(static entry => new ClassEntry(entry.Key, entry.Value)), currentData.TournamentUser.TournamentClass)
{
    protected override void OnCreateDelay()
    {
        base.OnCreateDelay();
        // The row is looked up by the numeric value of the class, after the base call, because
        // ObjectList is used here. A negative index means that the class has no row, and the list
        // then stays where it is.
        if (FindIndex((long)currentData.TournamentUser.TournamentClass) is >= 0 and var own)
            ScrollToElement(ObjectList[own]);
    }
}

public class TournamentClassItemComponent : Component
{
    [TemplateField] private SpriteWidget classIcon;
    [TemplateField] private SpriteWidget classNumber;
    [TemplateField] private Label classLabel;
    [TemplateField] private Label rateLabel;

    /// <summary>Marks the player's own class.</summary>
    [TemplateField] private SpriteWidget markSprite;

    public void Initialize(TournamentClass tournamentClass, ClassRating rating, TournamentClass currentClass)
    {
        classLabel.Text = UIUtils.GetName(tournamentClass);
        classIcon.SpriteName = UIUtils.GetClassMiniSpriteName(tournamentClass);
        classNumber.SpriteName = UIUtils.GetClassSpriteNum(tournamentClass);
        // Hides the number for classes whose sprite name is empty.
        classNumber.Enabled = classNumber.SpriteName.Length > 0;
        rateLabel.Text = rating.RateLow.ToString();
        markSprite.SceneObject.SetActive(tournamentClass == currentClass);
    }
}
