using Tovari.Engine;

namespace Tovari;

/// <summary>The player's general and team, before they leave for a battle between classes.</summary>
public abstract class ClassBattleConfirmView : GUIPopupView
{
    private const int SLOTS = 7;

    private GeneralTextureData? generalPicture;

    protected ClassBattleConfirmView(string templatePath)
    {
        (WindowType, WindowTitle) = (PopupWindowType.Large, "出撃確認");
        TemplatePathList.Add(templatePath);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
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
        for (var slot = 0; slot < SLOTS; slot++)
        {
            if (slot < team.CardList.Count)
                UIUtils.AddCardBoxElement(grid, team.CardList[slot], "レベル" + team.CardList[slot].Level, Color.White);
            else if (slot < team.MaxCards)
                UIUtils.AddCardBoxBlank(grid);
            else
                UIUtils.AddCardBoxLock(grid);
        }
        grid.Reposition();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        generalPicture?.Destroy();
    }
}
