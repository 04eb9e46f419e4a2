/*
 * Shows the selected team and starts the battle of a tournament round. The attack button checks
 * the round's time, then lets AttackMenuUIAction decide whether RequestBattle may run; the
 * server's answer supplies the battle data. Alternatively, the edit button leaves for the team
 * editor. The view reads the team once, in Initialize, and owns the general's picture until it is
 * destroyed.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>The last look at one's own team before a round's battle.</summary>
public class TournamentBattleConfirmPopupAction : GUISharedViewAction<TournamentBattleConfirmPopupView>
{
    private readonly TournamentRound round;

    public TournamentBattleConfirmPopupAction(TournamentRound round, Action openEditTeamCallback)
    {
        this.round = round;
        Properties.Add(new GUIControllerInfo { Name = "AttackButton", ClickEvent = button => Attack(button.SceneObject) });
        Properties.Add(new GUIControllerInfo
        {
            Name = "EditTeamButton",
            ClickEvent = _ =>
            {
                // The caller's callback runs while this popup is still open; only then does the
                // popup close and the editor appear.
                openEditTeamCallback();
                View.Close();
                new EditTeamUIAction(false, -1).Perform();
            },
        });
    }

    /// <summary>
    /// The battle data must be set before SetupBattle uses it. IsMoveBattle is raised in between,
    /// so code that reacts to closing screens can tell a move to battle from an ordinary close.
    /// </summary>
    public void RequestBattle()
    {
        var session = GameLogicComponent!;
        session.WhenAnswered(session.ExecuteTournamentService(new RequestTournamentBattleStartCommand()), details =>
        {
            session.SetBattleData(details);
            BeforeBattleUIView.IsMoveBattle = true;
            session.SetupBattle(BattleMode.Tournament, isRevenge: false);
        });
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.Initialize(round);
    }

    private void Attack(SceneObject sender)
    {
        // Checked at the click, because the round may have ended while the popup was open. No
        // request is sent in that case.
        if (round.IsEnd)
        {
            MessageBoxUIAction.CreatePopup("出撃確認", "対戦時間を過ぎています");
            View.Close();
            return;
        }
        AttackMenuUIAction.CheckOrCreate(Player!, sender, RequestBattle, null, ignoreCost: false);
    }
}

public class TournamentBattleConfirmPopupView : GUIPopupView
{
    /// <summary>
    /// Number of boxes drawn, whatever the team's size; cards beyond it would not be shown.
    /// </summary>
    private const int SLOTS = 7;

    /// <summary>
    /// Created by Initialize and released in OnDestroyed; null if the view was never initialized.
    /// </summary>
    private GeneralTextureData? generalPicture;

    public TournamentBattleConfirmPopupView()
    {
        (WindowType, WindowTitle) = (PopupWindowType.Large, "出撃確認");
        TemplatePathList.Add(GUITemplatePaths.TOURNAMENT_BATTLE_CONFIRM);
    }

    public void Initialize(TournamentRound round)
    {
        var player = Player!;
        var (team, general) = (player.SelectedTeam, player.CurrentTeamGeneral());
        generalPicture = new GeneralTextureData(GeneralTextureType.Thumbnail, general.Type);
        UpdateProperties([
            new GUIViewInfo { Name = "BattleCostLabel", Text = player.GetBattleCost().ToString() },
            new GUIViewInfo { Name = "GeneralTexture1", UnitTextureData = generalPicture },
            new GUIViewInfo { Name = "GeneralNameLabel", Text = general.Type.Name },
            new GUIViewInfo { Name = "GeneralLevelLabel", Text = general.Level.ToString() },
            new GUIViewInfo { Name = "GeneralMaxLevelLabel", Text = general.Type.MaxLevel.ToString() },
            new GUIViewInfo { Name = "GeneralHpLabel", Text = general.MaxHp(player).ToString() },
        ]);
        var grid = RootObject!.GetComponentInNamedChild<Grid>("CardsGrid", includeInactive: true)!;
        // Fills the boxes in order: cards, free places, locked places. With 4 cards and MaxCards
        // 5, slots 0 to 3 hold cards, slot 4 is blank, and 5 and 6 are locked.
        for (var slot = 0; slot < SLOTS; slot++)
        {
            if (slot < team.CardList.Count)
                UIUtils.AddCardBoxElement(grid, team.CardList[slot], "レベル" + team.CardList[slot].Level, Color.White);
            else if (slot < team.MaxCards)
                UIUtils.AddCardBoxBlank(grid);
            else
                UIUtils.AddCardBoxLock(grid);
        }
        // Arranges the boxes once, after all of them have been added.
        grid.Reposition();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        generalPicture?.Destroy();
    }
}
