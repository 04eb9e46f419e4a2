using Tovari.Engine;

namespace Tovari;

/// <summary>Tells the player that a term has brought him to another class.</summary>
public class TournamentClassChangePopupAction : GUISharedViewAction<TournamentClassChangePopupView>
{
    public TournamentClassChangePopupAction(TournamentClass before, TournamentClass after)
    {
        (View.BeforeRank, View.AfterRank) = (before, after);
        Properties.Add(new GUIControllerInfo { Name = "OkButton", ClickEvent = _ => View.Close() });
    }

    protected override void OnPerform(SceneObject? sender) => View.Create();
}

public class TournamentClassChangePopupView() : ClassChangePopupView("TOURNAMENT")
{
    public TournamentClass BeforeRank { get; set; }

    public TournamentClass AfterRank { get; set; }

    protected override (LeagueClass Before, LeagueClass After) Classes => ((LeagueClass)BeforeRank, (LeagueClass)AfterRank);
}
