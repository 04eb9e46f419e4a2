using Tovari.Engine;
using Velmora;

namespace Tovari;

/// <summary>Tells about a ticket, with the way to use it.</summary>
public class BoostBattleTicketInfoUIAction : GUISharedViewAction<UsableItemInfoPopupView>
{
    private readonly BoostBattleTicket ticket;

    public BoostBattleTicketInfoUIAction(BoostBattleTicket ticket)
    {
        this.ticket = ticket;
        View.WindowTitle = ticket.DisplayName;
        Properties.Add(new GUIControllerInfo { Name = "CloseButton", ClickEvent = _ => View.Close() });
        Properties.Add(new GUIControllerInfo
        {
            Name = "UseButton",
            Enabled = ticket.Any,
            ClickEvent = _ =>
            {
                View.Close();
                new UseItemPopupUIAction(ticket).Perform();
            },
        });
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.UpdateInfo(ticket);
    }
}

public class UsableItemInfoPopupView : GUIPopupView
{
    public UsableItemInfoPopupView()
    {
        TemplatePathList.Add(GUITemplatePaths.MATERIAL_DETAIL);
        TemplatePathList.Add(GUITemplatePaths.BOOST_BATTLE_TICKET_BUTTONS);
    }

    public void UpdateInfo(Item item)
    {
        UpdateProperty(new GUIViewInfo { Name = "DescriptionLabel", Text = item.Flavor });
        RootObject!.GetComponentInChildren<SquareCardComponent>(includeInactive: true)?.SetItem(item.CategoryType, item.TypeId, item.Number);
    }
}
