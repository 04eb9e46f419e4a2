using Tovari.Engine;

namespace Tovari;

/// <summary>The player's general and team, before they leave for a battle between classes.</summary>
public abstract class ClassBattleConfirmView : GUIPopupView
{
    protected const int SLOTS = 7;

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
            new GUIViewInfo { Name = "BattleCostLabel", Text = UIUtils.ToAmount(player.GetBattleCost()) },
            new GUIViewInfo { Name = "GeneralNameLabel", Text = general.Type.Name },
            new GUIViewInfo { Name = "GeneralLevelLabel", Text = general.Level.ToString() },
            new GUIViewInfo { Name = "GeneralMaxLevelLabel", Text = general.Type.MaxLevel.ToString() },
            new GUIViewInfo { Name = "GeneralHpLabel", Text = UIUtils.ToAmount(general.MaxHp(player)) },
        ]);
        var grid = RootObject!.GetComponentInNamedChild<Grid>("CardsGrid", includeInactive: true)!;
        foreach (var card in team.CardList.Take(SLOTS))
            UIUtils.AddCardBoxElement(grid, card, "レベル" + card.Level, Color.White);
        ShowFreeSlots(grid, team);
        grid.Reposition();
    }

    protected virtual void ShowFreeSlots(Grid grid, Team team)
    {
    }
}
