/*
 * Leads from the confirmation popup to the start of a league battle. A click on the attack button
 * goes through Attack to AttackMenuUIAction, which receives RequestBattle as its callback.
 * RequestBattle then asks the server for a battle and sets it up once an opponent is found. The
 * view adds the player's attack icons to the general and team shown by its base class.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the player's team before a league battle. The server selects the opponent.</summary>
public class LeagueBattleConfirmPopupAction : GUISharedViewAction<LeagueBattleConfirmPopupView>
{
    private readonly LeagueMatching? matching;

    public LeagueBattleConfirmPopupAction(LeagueMatching? matching, LeagueMatchingUser matchingUser)
    {
        (this.matching, View.MatchingUser) = (matching, matchingUser);
        // The pattern also fails for null, so the button is disabled if there is no group.
        Properties.Add(new GUIControllerInfo { Name = "AttackButton", Enabled = matching is { IsPlayable: true }, ClickEvent = button => Attack(button.SceneObject) });
    }

    public void RequestBattle()
    {
        var session = GameLogicComponent;
        session.WhenOpponentIsFound(session.ExecuteLeagueService(new RequestLeagueBattleStartCommand()), details =>
        {
            // SetupBattle gets only the mode, so the opponent's data has to be stored in the
            // session first.
            session.SetBattleData(details);
            BeforeBattleUIView.IsMoveBattle = true;
            session.SetupBattle(BattleMode.League, isRevenge: false);
        });
    }

    private void Attack(SceneObject sender)
    {
        // Checked again at the click, because the button's state was determined only once, in the
        // constructor.
        if (matching is { IsPlayable: true })
            AttackMenuUIAction.CheckOrCreate(Player, sender, RequestBattle, null, ignoreCost: false);
    }
}

public class LeagueBattleConfirmPopupView() : ClassBattleConfirmView(GUITemplatePaths.LEAGUE_BATTLE_CONFIRM)
{
    private const int ATTACK_ICON_COUNT = 3;

    /// <summary>The player himself as a member of his league group, not the opponent.</summary>
    public LeagueMatchingUser MatchingUser { get; set; } = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        // With an AttackCount of 2, AttackIcon1, AttackIcon2 and DisableAttackIcon3 are visible.
        for (var i = 1; i <= ATTACK_ICON_COUNT; i++)
        {
            UpdateProperties([
                Visible("AttackIcon" + i, MatchingUser.AttackCount >= i),
                Visible("DisableAttackIcon" + i, MatchingUser.AttackCount < i),
            ]);
        }
    }
}
