using Tovari.Engine;
using Velmora;

namespace Tovari;

/// <summary>Says what an item will do, and uses it.</summary>
public class UseItemPopupUIAction : GUISharedViewAction<UseItemPopupUIView>
{
    private readonly Item item;

    public UseItemPopupUIAction(Item item)
    {
        this.item = item;
        View.WindowTitle = UIUtils.ToUseTitle(item);
        Properties.Add(new GUIControllerInfo { Name = "CancelButton", ClickEvent = _ => View.Close() });
        Properties.Add(new GUIControllerInfo { Name = "OkButton", Enabled = item.Any, ClickEvent = _ => Use() });
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.UpdateInfo(item);
    }

    private void Use()
    {
        // A second tap would use a second one.
        View.Close();
        GameLogicComponent!.ExecutePlayerCommand(new UseItemCommand(item.CategoryType, item.TypeId), localOnly: false);
        GameLogicComponent.ReturnToBuildMode(false, () => new NotificationLabelUIAction(item.DisplayName + "を使用しました", Color.White).Perform());
    }
}

public class UseItemPopupUIView : GUIPopupView
{
    public UseItemPopupUIView() => TemplatePathList.Add(GUITemplatePaths.USE_ITEM_PUPUP);

    public void UpdateInfo(Item item) => UpdateProperties([
        new GUIViewInfo { Name = "DescriptionLabel", Text = "\u3000" + UIUtils.ToUseDescription(item) },
        new GUIViewInfo { Name = "CountLabel", Text = item.Number + "個" },
        new GUIViewInfo { Name = "CautionLabel", Text = UIUtils.ToUseCaution(item) },
        new GUIViewInfo { Name = "ItemIcon", SpriteName = UIUtils.GetFontIconName(item), MakePixelPerfect = false },
    ]);
}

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
    public UsableItemInfoPopupView() => TemplatePathList.AddRange([GUITemplatePaths.MATERIAL_DETAIL, GUITemplatePaths.BOOST_BATTLE_TICKET_BUTTONS]);

    public void UpdateInfo(Item item)
    {
        UpdateProperty(new GUIViewInfo { Name = "DescriptionLabel", Text = item.Flavor });
        RootObject!.GetComponentInChildren<SquareCardComponent>(includeInactive: true)?.SetItem(item.CategoryType, item.TypeId, item.Number);
    }
}
