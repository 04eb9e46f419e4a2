/*
 * Confirms a tournament attack, or sends the player to edit his team first. The action connects
 * the buttons, and the view draws the slots that the team leaves unused. A click on the attack
 * button runs Attack, which stops if the round is over and otherwise hands RequestBattle to the
 * attack menu. RequestBattle then asks for the opponent and sets up the battle from the answer.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the player's team before a tournament battle.</summary>
public class TournamentBattleConfirmPopupAction : GUISharedViewAction<TournamentBattleConfirmPopupView>
{
    private readonly TournamentRound round;

    public TournamentBattleConfirmPopupAction(TournamentRound round, Action openEditTeamCallback)
    {
        this.round = round;
        OnClick("AttackButton", Attack);
        OnClick("EditTeamButton", () =>
        {
            // Runs before the edit screen opens, so that the tournament screen already knows that
            // it must show this popup again on return.
            openEditTeamCallback();
            View.Close();
            new EditTeamUIAction(false, -1).Perform();
        });
    }

    public void RequestBattle()
    {
        var session = GameLogicComponent;
        session.WhenOpponentIsFound(session.ExecuteTournamentService(new RequestTournamentBattleStartCommand()), details =>
        {
            session.SetBattleData(details);
            BeforeBattleUIView.IsMoveBattle = true;
            session.SetupBattle(BattleMode.Tournament, isRevenge: false);
        });
    }

    private void Attack(SceneObject sender)
    {
        // Checked at the click, because the round can end while the popup is open.
        if (round.IsEnd)
        {
            MessageBoxUIAction.CreatePopup("出撃確認", "対戦時間を過ぎています");
            View.Close();
            return;
        }
        AttackMenuUIAction.CheckOrCreate(Player, sender, RequestBattle, null, ignoreCost: false);
    }
}

public class TournamentBattleConfirmPopupView() : ClassBattleConfirmView(GUITemplatePaths.TOURNAMENT_BATTLE_CONFIRM)
{
    protected override void ShowUnusedSlots(Grid grid, Team team)
    {
        // With 3 cards, MaxCards 4 and a SLOT_COUNT of 5, slot 3 becomes blank and slot 4 locked.
        for (var slot = team.CardList.Count; slot < SLOT_COUNT; slot++)
        {
            if (slot < team.MaxCards)
                UIUtils.AddCardBoxBlank(grid);
            else
                UIUtils.AddCardBoxLock(grid);
        }
    }
}
