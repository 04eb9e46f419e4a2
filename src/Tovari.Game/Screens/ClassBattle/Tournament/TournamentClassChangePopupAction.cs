/*
 * Hands the classes before and after a tournament to the view, which converts them to ranks when
 * Ranks is read, so both properties are set in the constructor, before the popup is performed.
 */
namespace Tovari;

/// <summary>Informs the player that the result of a tournament has changed his class.</summary>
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
