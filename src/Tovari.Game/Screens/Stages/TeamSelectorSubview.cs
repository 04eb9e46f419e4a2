using Tovari.Engine;

namespace Tovari;

/// <summary>The slots of one team, the locked ones included.</summary>
public class TeamSelectorSubview(GUIViewNGUI view, SceneObject? contentObject, int teamIndex) : GUIScrollSubviewPerPage(view, contentObject)
{
    public const string TeamIndividualCardName = "TeamIndividualCard";

    private readonly List<VKUIDragPanelContentComponent> slots = [];

    private Team Team => Player.Instance!.Teams[teamIndex];

    /// <summary>Shows the team as it is now.</summary>
    public void UpdateCardInfo()
    {
        foreach (var slot in slots)
            slot.SceneObject.GetComponentInChildren<TeamEditScrollItemComponent>()!.Initialize(Team, slot.Index);
    }

    protected override void GenerateElements()
    {
        var template = SafeUIUtils.LoadTemplateWithAspectRatio(GUITemplatePaths.TEAM_SCROLL_ITEM);
        for (var i = 0; i < Team.MAX_MEMBER_COUNT; i++)
        {
            var item = View.AddChild(ContentObject, template);
            item.Name = TeamIndividualCardName;
            var slot = item.GetComponent<VKUIDragPanelContentComponent>()!;
            slot.Index = i;
            AddChild(slot);
            slots.Add(slot);
        }
        UpdateCardInfo();
    }
}
