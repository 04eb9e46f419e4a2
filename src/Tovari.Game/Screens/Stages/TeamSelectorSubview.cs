using Tovari.Engine;

namespace Tovari;

/// <summary>Shows the slots of a team, including the locked ones. The cards in them are loaded step by step.</summary>
public class TeamSelectorSubview(GUIViewNGUI view, SceneObject? contentObject, int teamIndex) : GUIScrollSubviewPerPage(view, contentObject)
{
    public const string TeamIndividualCardName = "TeamIndividualCard";

    private const string DelayLoadName = "_DelayLoad";

    /// <summary>Maximum length of a frame while the cards are loaded, in milliseconds.</summary>
    private const int MaxLoadFrameMilliseconds = 16;

    private readonly List<VKUIDelayLoadButtonComponent> slots = [];

    public int TeamIndex { get; set; } = teamIndex;

    private Team Team => Player.Instance!.Teams[TeamIndex];

    /// <summary>Updates all slots after a change of the team.</summary>
    public void UpdateCardInfo() => slots.ForEach(UpdateSlot);

    protected override void GenerateElements()
    {
        var placeholder = SafeUIUtils.LoadTemplateWithAspectRatio(GUITemplatePaths.TEAM_SCROLL_ITEM);
        var card = SafeUIUtils.LoadTemplateWithAspectRatio(GUITemplatePaths.TEAM_SCROLL_ITEM + DelayLoadName);
        var loader = DelayLoadComponent.GetOrAddComponent(ContentObject!);
        for (var i = 0; i < Team.MAX_MEMBER_COUNT; i++)
        {
            var item = View.AddChild(ContentObject, placeholder);
            item.Name = TeamIndividualCardName;
            var slot = item.GetComponent<VKUIDelayLoadButtonComponent>()!;
            slot.Index = i;
            AddChild(slot);
            slots.Add(slot);
            loader.Enqueue(_ =>
            {
                View.AddChild(item, card);
                UpdateSlot(slot);
            });
        }
        loader.PerformIterative(this, MaxLoadFrameMilliseconds);
    }

    private void UpdateSlot(VKUIDelayLoadButtonComponent slot)
    {
        slot.SceneObject.GetComponentInChildren<TeamEditScrollItemComponent>()?.Initialize(Team, slot.Index);
        // The name in the client log contains the card's picture, so it must be created again.
        slot.LogName = "";
        // Stores the card's colours in the button, which restores them after a press.
        slot.InitDelayLoadUIButtonColor();
        slot.UpdateUIButtonColor(forceRefreshColor: true);
    }
}
