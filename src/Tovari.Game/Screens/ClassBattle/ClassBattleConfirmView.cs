using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the player's general and team before a battle in the league or tournament.</summary>
public abstract class ClassBattleConfirmView : GUIPopupView
{
    /// <summary>Number of slots in a team, including empty and locked ones.</summary>
    protected const int SLOT_COUNT = 7;

    protected ClassBattleConfirmView(string templatePath)
    {
        (WindowType, WindowTitle) = (PopupWindowType.Large, "出撃確認");
        TemplatePathList.Add(templatePath);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        var player = Player;
        var (team, general) = (player.SelectedTeam, player.CurrentTeamGeneral());
        UpdateProperties([
            Text("BattleCostLabel", UIUtils.ToAmount(player.GetBattleCost())),
            Text("GeneralNameLabel", general.Type.Name),
            Text("GeneralLevelLabel", general.Level.ToString()),
            Text("GeneralMaxLevelLabel", general.Type.MaxLevel.ToString()),
            Text("GeneralHpLabel", UIUtils.ToAmount(general.MaxHp(player))),
        ]);
        var grid = RootObject!.GetComponentInNamedChild<Grid>("CardsGrid", includeInactive: true)!;
        foreach (var card in team.CardList.Take(SLOT_COUNT))
            UIUtils.AddCardBoxElement(grid, card, "レベル" + card.Level, Color.White);
        ShowUnusedSlots(grid, team);
        grid.Reposition();
    }

    /// <summary>Shows the empty and locked slots after the cards. Does nothing unless overridden.</summary>
    protected virtual void ShowUnusedSlots(Grid grid, Team team)
    {
    }
}
