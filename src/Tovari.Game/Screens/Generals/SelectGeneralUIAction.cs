using Tovari.Engine;

namespace Tovari;

/// <summary>Chooses who leads the team that an editor shows.</summary>
public class SelectGeneralUIAction : GUISharedViewAction<SelectGeneralUIView>
{
    public SelectGeneralUIAction(EditTeamUIView editor) => View.TeamIndex = editor.TeamIndex;

    protected override void OnPerform(SceneObject? sender) => View.Create();
}

public class SelectGeneralUIView : GUIStackableView
{
    public SelectGeneralUIView()
    {
        TemplatePathList.Add(GUITemplatePaths.GENERAL_SELECT_DIALOG);
        WindowTitle = "部隊長を選ぶ";
    }

    public int TeamIndex { get; set; }

    protected override void OnCreated()
    {
        base.OnCreated();
        var (owner, grid) = (Player.Instance!, FirstordefaultComponent<UISortedGrid>()!);
        var template = SafeUIUtils.LoadTemplateWithAspectRatio(GUITemplatePaths.GENERAL_SCROLL_ITEM);
        var present = owner.Teams[TeamIndex].GetGeneral(owner);
        foreach (var general in owner.GetUnlockedGenerals())
        {
            var row = AddChild(grid.SceneObject, template).GetComponent<VKUIDragPanelContentComponent>()!;
            row.Index = general.TypeId;
            row.labels[0].Text = $"{general.Type.Name} レベル{general.Level}";
            row.labels[1].Text = general.Type.HqAbilityType?.Flavor ?? "";
            row.labels[2].Text = DescribePassives(general);
            row.SceneObject.GetComponentInNamedChild<TextureWidget>("GeneralPicture")!.Texture
                = Resources2.Load<Texture>(UIUtils.ToSquareImagePath(general.Type), allowNull: true);
            row.IsChecked = general == present;
            row.ClickEvent += _ => Choose(general);
        }
        grid.Reposition();
    }

    private static string DescribePassives(General general)
    {
        var passives = general.UnlockedAbilities.Values.Select(static ability => ability.Type).Where(static type => type.Usage == GeneralAbilityUsage.Passive)
            .Select(static type => type.Name).ToList();
        return passives.Count > 0 ? "常時効果　" + string.Join("、", passives) : "";
    }

    private void Choose(General general)
    {
        GameLogicComponent!.ExecutePlayerCommand(new SetGeneralCommand(general.TypeId, TeamIndex), false);
        Back();
    }
}
