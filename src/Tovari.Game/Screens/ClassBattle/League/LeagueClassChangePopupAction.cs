namespace Tovari;

/// <summary>Informs the player that his class in the league has changed.</summary>
public class LeagueClassChangePopupAction : GUISharedViewAction<LeagueClassChangePopupView>
{
    /// <param name="callback">Called when the popup has closed.</param>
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
