/*
 * Lists a raid's ranking and lets the player switch between everyone and friends. The action
 * stores its three arguments in the view, and OnPerform then creates and fills that view. A switch
 * performs a new action with the other focus and the same ranking type.
 */
using Tovari.Engine;
using Velmora.RaidBossEvent;

namespace Tovari;

/// <summary>Shows the ranking of a raid by points.</summary>
public class RaidBossEventRankingUIAction : GUISharedViewAction<RaidBossEventRankingUIView>
{
    private RaidBossEventRankingUIAction(RaidBossEventPlayer eventPlayer, RaidBossEventRankingType rankingType, RaidBossEventRankingFocusType focusType)
        => (View.EventPlayer, View.RankingType, View.FocusType) = (eventPlayer, rankingType, focusType);

    public static void CreateAndPerform(
        RaidBossEventPlayer eventPlayer, RaidBossEventRankingType rankingType, RaidBossEventRankingFocusType focusType, SceneObject? sender = null)
        => new RaidBossEventRankingUIAction(eventPlayer, rankingType, focusType).Perform(sender);

    protected override void OnPerform(SceneObject? sender)
    {
        // Create comes first, so that the header and buttons which Initialize changes exist.
        View.Create();
        View.Initialize();
    }
}

public class RaidBossEventRankingUIView() : EventRankingUIView(RankingScrollItemComponent.ValueType.RaidEvent)
{
    /// <summary>
    /// Set by the action's constructor; it must be there before Initialize, which reads the event's
    /// id from it.
    /// </summary>
    public RaidBossEventPlayer EventPlayer { get; set; } = null!;

    public RaidBossEventRankingType RankingType { get; set; }

    public RaidBossEventRankingFocusType FocusType { get; set; }

    public void Initialize()
    {
        ShowHeader("獲得ポイントランキング", FocusType == RaidBossEventRankingFocusType.Friends, isFriendRanking => RaidBossEventRankingUIAction.CreateAndPerform(
            EventPlayer, RankingType, isFriendRanking ? RaidBossEventRankingFocusType.Friends : RaidBossEventRankingFocusType.All));
        // In score events, these buttons switch between total points and high scores. A raid has no high scores.
        UpdateProperties([Visible("ToNextSeasonButton", false), Visible("ToPrevSeasonButton", false)]);
        // Skips cached data, so opening the screen or switching the focus asks for the current
        // ranking. Show is the callback that receives it.
        RaidBossEventRankingCache.Instance.GetData(EventPlayer.EventId, RankingType, FocusType, forceUseCache: false, Show);
    }
}
