/*
 * Offers the listed generals in numbered slots and assigns the chosen one to the edited team. The
 * action attaches the handlers to the slots by name, while SelectGeneralComponent fills the items
 * by index; both follow the order of GetListedTypes, so that a tap hits the general who is shown.
 * Choosing an unlocked general changes the team, closes the window and redraws the editor. Opening
 * a general's screen instead leads back here through its BackCallback.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Lets the player select the edited team's general. A long press, or a tap on a locked general, opens the general's screen.</summary>
public class SelectGeneralUIAction : GUISharedViewAction<SelectGeneralUIView>
{
    /// <summary>
    /// Number of slots that can get handlers. The items to fill are counted separately, by
    /// itemComponents, so the two have to be changed together.
    /// </summary>
    private const int MAX_GENERALTYPES = 7;

    public SelectGeneralUIAction(EditTeamUIView editTeamUIView)
    {
        View.EditTeamView = editTeamUIView;
        // Slot names count from 1, so the type at index 0 belongs to SelectGeneralItem1. With four
        // listed types, slots 5 to 7 get no handlers.
        foreach (var (i, type) in GeneralSubview.GetListedTypes().Take(MAX_GENERALTYPES).Index())
        {
            Properties.Add(new GUIControllerInfo
            {
                Name = $"SelectGeneralItem{i + 1}", ClickEvent = _ => OnClickedGeneralItem(type.Id), HoldEvent = _ => OnHeldGeneralItem(type.Id),
            });
        }
    }

    private void OnClickedGeneralItem(int generalTypeId)
    {
        if (!Player.IsUnlockedGeneral(generalTypeId))
        {
            OnHeldGeneralItem(generalTypeId);
            return;
        }
        var editor = View.EditTeamView;
        // Changes the team before ShowTeam redraws it, so that the editor shows the new general.
        GameLogicComponent.ExecutePlayerCommand(new SetGeneralCommand(generalTypeId, editor.TeamIndex));
        Close();
        editor.ShowTeam(editor.TeamIndex);
    }

    /// <summary>Opens the general's screen, from which the player returns to this window.</summary>
    private void OnHeldGeneralItem(int generalTypeId)
    {
        var screen = new GeneralUIAction(Player.GetGeneral(generalTypeId, true));
        // Builds a new window on return, so a general who was unlocked or trained meanwhile
        // appears in his new state.
        screen.View.BackCallback = () => new SelectGeneralUIAction(View.EditTeamView).Perform();
        screen.Perform();
    }
}

public class SelectGeneralUIView : GUIPopupView
{
    public SelectGeneralUIView()
    {
        (WindowTitle, WindowType) = (UIStrings.Get("GENERAL_SELECT"), PopupWindowType.Large);
        TemplatePathList.Add(GUITemplatePaths.GENERAL_SELECT_DIALOG);
    }

    public EditTeamUIView EditTeamView { get; set; } = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        RootObject!.GetComponentInChildren<SelectGeneralComponent>()!.Initialize(this);
    }
}

public class SelectGeneralComponent : Component
{
    /// <summary>
    /// The position in this array must match the slot number: element 0 is the item of
    /// SelectGeneralItem1.
    /// </summary>
    [TemplateField] private SelectGeneralItemComponent[] itemComponents = [];

    public void Initialize(SelectGeneralUIView view)
    {
        var types = GeneralSubview.GetListedTypes();
        var currentId = Player.Instance!.Teams[view.EditTeamView.TeamIndex].GetGeneral(Player.Instance).TypeId;
        // Past the end of the list, ElementAtOrDefault gives null, which hides the item. With five
        // types and seven items, those at index 5 and 6 disappear.
        for (var i = 0; i < itemComponents.Length; i++)
            itemComponents[i].SetGeneral(types.ElementAtOrDefault(i), currentId);
        // Runs after the loop, because hiding items changes what has to be laid out. Does nothing
        // if there is no grid.
        SceneObject.GetComponentInChildren<Grid>()?.Reposition();
    }
}

public class SelectGeneralItemComponent : Component
{
    [TemplateField] private TextureWidget generalTexture;
    [TemplateField] private Label nameLabel;
    [TemplateField] private Label levelLabel;
    [TemplateField] private Label abilityLabel;
    [TemplateField] private SceneObject lockIcon;
    [TemplateField] private SceneObject chosenMark;

    /// <param name="currentId">Id of the team's current general.</param>
    public void SetGeneral(GeneralType? generalType, int currentId)
    {
        SceneObject.SetActive(generalType != null);
        if (generalType == null)
            return;
        var (player, isUnlocked) = (Player.Instance!, Player.Instance!.IsUnlockedGeneral(generalType.Id));
        GeneralTextureManager.Instance.GetTextureDataSetCache(generalType).SquareTextureData.SetUITextures(generalTexture);
        generalTexture.Color = isUnlocked ? UIUtils.ENABLED_COLOR : UIUtils.LOCKED_COLOR;
        nameLabel.Text = generalType.Name;
        // Looks up the level only for an unlocked general; a locked one gets a fixed text.
        levelLabel.Text = isUnlocked ? $"レベル{player.GetGeneral(generalType.Id).Level}" : "未解放";
        abilityLabel.Text = generalType.HqAbilityType?.Flavor;
        lockIcon.SetActive(!isUnlocked);
        chosenMark.SetActive(generalType.Id == currentId);
    }
}
