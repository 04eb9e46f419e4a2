/*
 * Compares the player's class with the next one, above a scrollable ladder of all rated classes.
 * The base constructor calls SetMainContents, which collects the properties of both classes before
 * the window exists. When the window is created, the view builds the ladder, and OnPerformMain
 * then connects the arrow buttons to it. If the player is in no running group, the base class
 * skips all these steps.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the player's class and the next one, with their prizes.</summary>
public class LeagueClassUIAction(LeagueCurrentData currentData) : LeagueDetailUIAction<LeagueClassUIView>(currentData, checkLeagueEndDate: true)
{
    /// <summary>
    /// Share of the visible part by which a click on an arrow scrolls, so two clicks move the
    /// ladder by its full visible height.
    /// </summary>
    private const float SCROLL_DELTA = 0.5f;

    /// <summary>
    /// Runs only if the group's end date has not passed, so Matching is not null here, and
    /// AddClassViewInfos relies on that.
    /// </summary>
    protected override void SetMainContents(LeagueCurrentData currentData)
    {
        var user = currentData.LeagueUser;
        AddClassViewInfos("Current", user.LeagueClass, currentData, static (_, rate) => rate);
        Properties.Add(Visible("NextClassInfo", user.NextLeagueClass != null));
        // The score of the next class is the distance to its lower limit: with a limit of 1200 and
        // a rating of 1150, it shows 50.
        if (user.NextLeagueClass is { } next)
            AddClassViewInfos("Next", next, currentData, static (band, rate) => band.RateLow - rate);
    }

    protected override void OnPerformMain(SceneObject? sender) => UpdateProperties([
        Button("ArrowTopButton", () => View.Subview?.OnPressedArrow(-SCROLL_DELTA)),
        Button("ArrowBottomButton", () => View.Subview?.OnPressedArrow(SCROLL_DELTA)),
    ]);

    /// <param name="getScore">Calculates the displayed score from the limits of the class and the player's rating.</param>
    private void AddClassViewInfos(string name, LeagueClass value, LeagueCurrentData data, Func<ClassRating, int, int> getScore)
    {
        var band = data.ClassRates?.GetValueOrDefault(value) ?? new ClassRating();
        // GetPrizeAmount looks for an equal key, so only a prize for rank 1 alone is found. A
        // prize for ranks 1 to 3 would not match, and the label would show 0.
        var firstRankKey = new LeagueDailyPrizeKey { LeagueClass = value, RankingOrderLow = 1, RankingOrderHigh = 1 };
        Properties.AddRange([
            Picture(name + "ClassIcon", UIUtils.GetClassSpriteName(value)),
            Picture(name + "ClassNumIcon", UIUtils.GetClassSpriteNum(value), value != LeagueClass.Champion),
            Text(name + "ClassLabel", UIUtils.GetName(value)),
            // The highest class has no upper limit.
            Text(name + "ScoreRange", band.RateLow + "～" + (band.RateHigh == int.MaxValue ? "" : band.RateHigh)),
            Text(name + "Score", getScore(band, data.LeagueUser.LeagueRate).ToString()),
            Text(name + "Reward", GetPrizeAmount(data.Matching!.AttackPrizes, new LeagueAttackPrizeKey { LeagueClass = value }, ResourceType.Gems).ToString()),
            Text(name + "TopReward", GetPrizeAmount(data.Matching.DailyPrizes, firstRankKey, ResourceType.GeneralResource).ToString()),
        ]);
    }
}

public class LeagueClassUIView : LeagueDetailUIView
{
    /// <summary>
    /// Stays null if there are no class ratings. The arrow buttons do nothing then.
    /// </summary>
    public LeagueClassSubview? Subview { get; private set; }

    public override string TabName => "ClassButton";

    public override void AddMainContentsPrefabPath() => TemplatePathList.Add(GUITemplatePaths.LEAGUE_CLASS);

    protected override void OnCreatedMainContents()
    {
        if (LeagueCurrentData.ClassRates is not { } rates)
            return;
        Subview = new LeagueClassSubview(this, rates, LeagueCurrentData.LeagueUser.LeagueClass);
        Subview.Create();
    }
}

/// <summary>
/// The casts keep the numeric value, so both enums must use the same numbers for the same classes.
/// The base class reverses the entries, so classRates has to enumerate from the lowest class to the
/// highest.
/// </summary>
public class LeagueClassSubview(GUIWindowedView view, Dictionary<LeagueClass, ClassRating> classRates, LeagueClass leagueClass)
    : ClassLadderSubview(
        view, GUITemplatePaths.LEAGUE_CLASS_SCROLL, GUITemplatePaths.LEAGUE_CLASS_SCROLL_ITEM,
        classRates.Select(static entry => new ClassEntry((TournamentClass)entry.Key, entry.Value)), (TournamentClass)leagueClass);
