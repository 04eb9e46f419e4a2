namespace Tovari;

/// <summary>Tells the player that a term has brought him to another class.</summary>
public class TournamentClassChangePopupAction : GUISharedViewAction<TournamentClassChangePopupView>
{
    public TournamentClassChangePopupAction(TournamentClass before, TournamentClass after)
    {
        (View.BeforeRank, View.AfterRank) = (before, after);
        OnClick("OkButton", View.Close);
    }
}

public class TournamentClassChangePopupView() : RankChangeView("TOURNAMENT_")
{
    public TournamentClass BeforeRank { get; set; }

    public TournamentClass AfterRank { get; set; }

    protected override (RankType Before, RankType After) Ranks => (NameUtils.ToRank(BeforeRank), NameUtils.ToRank(AfterRank));
}
