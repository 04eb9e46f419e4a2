/*
 * Describes an item in a popup whose button closes it and then runs a callback given by the
 * subclass. For a ticket, the callback opens the window for using it, and the button is enabled
 * only if the ticket's Any is true at construction.
 */
using Tovari.Engine;
using Velmora;

namespace Tovari;

/// <summary>Describes a ticket, with a button to use it.</summary>
public class BoostBattleTicketInfoUIAction(BoostBattleTicket ticket)
    : UsableItemInfoUIAction(ticket, ticket.Any, () => new UseItemPopupUIAction(ticket).Perform());

/// <summary>Describes an item, with a button to use it.</summary>
public abstract class UsableItemInfoUIAction : GUISharedViewAction<UsableItemInfoPopupView>
{
    private readonly Item item;

    protected UsableItemInfoUIAction(Item item, bool canUse, Action useItem)
    {
        this.item = item;
        View.WindowTitle = item.DisplayName;
        OnClick("CloseButton", View.Close);
        Properties.Add(new GUIControllerInfo
        {
            Name = "UseButton",
            Enabled = canUse,
            ClickEvent = _ =>
            {
                // Closed first, so that the description doesn't stay open with the window that
                // useItem opens.
                View.Close();
                useItem();
            },
        });
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        // Must follow Create, because UpdateInfo searches the created objects for the card.
        View.UpdateInfo(item);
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
        UpdateProperty(Text("DescriptionLabel", item.Flavor));
        // The search includes inactive objects, and a template without a card is accepted.
        RootObject!.GetComponentInChildren<SquareCardComponent>(includeInactive: true)?.SetItem(item.CategoryType, item.TypeId, item.Number);
    }
}
