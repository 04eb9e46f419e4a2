using Tovari.Engine;

namespace Tovari;

/// <summary>The slots of one team, the locked ones included. They are there at once; their cards come as fast as frames allow.</summary>
public class TeamSelectorSubview(GUIViewNGUI view, SceneObject? contentObject, int teamIndex) : GUIScrollSubviewPerPage(view, contentObject)
{
    public const string TeamIndividualCardName = "TeamIndividualCard";

    private const string DelayLoadName = "_DelayLoad";

    /// <summary>Milliseconds of a frame for pictures that have to be read first.</summary>
    private const int LoadTime = 16;

    private readonly List<VKUIDragPanelContentComponent> slots = [];

    private Team Team => Player.Instance!.Teams[teamIndex];

    /// <summary>Shows the team as it is now.</summary>
    public void UpdateCardInfo() => slots.ForEach(Show);

    protected override void GenerateElements()
    {
        var place = SafeUIUtils.LoadTemplateWithAspectRatio(GUITemplatePaths.TEAM_SCROLL_ITEM);
        var card = SafeUIUtils.LoadTemplateWithAspectRatio(GUITemplatePaths.TEAM_SCROLL_ITEM + DelayLoadName);
        var loader = DelayLoadComponent.GetOrAddComponent(ContentObject!);
        for (var i = 0; i < Team.MAX_MEMBER_COUNT; i++)
        {
            var item = View.AddChild(ContentObject, place);
            item.Name = TeamIndividualCardName;
            var slot = item.GetComponent<VKUIDragPanelContentComponent>()!;
            slot.Index = i;
            AddChild(slot);
            slots.Add(slot);
            loader.Enqueue(_ =>
            {
                View.AddChild(item, card);
                Show(slot);
            });
        }
        loader.PerformIterative(this, LoadTime);
    }

    private void Show(VKUIDragPanelContentComponent slot)
        => slot.SceneObject.GetComponentInChildren<TeamEditScrollItemComponent>()?.Initialize(Team, slot.Index);
}
