namespace Tovari;

/// <summary>Tells the player that a group has brought him to another class.</summary>
public class LeagueClassChangePopupAction : GUISharedViewAction<LeagueClassChangePopupView>
{
    /// <param name="callback">Runs when the popup has gone.</param>
    public LeagueClassChangePopupAction(LeagueClass before, LeagueClass after, Action? callback)
    {
        (View.BeforeRank, View.AfterRank) = (before, after);
        if (callback != null)
            View.CloseObservers += callback;
        OnClick("OkButton", View.Close);
    }
}

public class LeagueClassChangePopupView() : RankChangeView("LEAGUE_")
{
    public LeagueClass BeforeRank { get; set; }

    public LeagueClass AfterRank { get; set; }

    protected override (RankType Before, RankType After) Ranks => (NameUtils.ToRank(BeforeRank), NameUtils.ToRank(AfterRank));
}
