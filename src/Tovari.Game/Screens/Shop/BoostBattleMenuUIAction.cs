using Velmora;

namespace Tovari;

/// <summary>The window for tickets that increase the rewards of free battles: the player can use one, or go to the shop.</summary>
public class BoostBattleMenuUIAction : GUISharedViewAction<BoostBattleMenuUIView>
{
    public BoostBattleMenuUIAction()
    {
        foreach (var (name, ticket) in BoostBattleMenuUIView.GetTickets())
        {
            Properties.Add(new GUIControllerInfo
            {
                Name = name + "UseButton",
                Visible = ticket is { Any: true },
                ClickEvent = _ =>
                {
                    View.Close();
                    new UseItemPopupUIAction(ticket!).Perform();
                },
            });
            Properties.Add(new GUIControllerInfo
            {
                Name = name + "BuyButton", Visible = ticket is not { Any: true }, Enabled = ticket is { CanBuy: true }, ClickEvent = OnBuyButton,
            });
        }
    }

    private void OnBuyButton(VKUIElementComponent element)
    {
        View.Close();
        GameLogicComponent.TryToStartCreateField(GameMode.BUILD, disableLoader: false, LoadingMode.Normal);
        new ItemShopUIAction().Perform();
    }
}

public class BoostBattleMenuUIView : GUIPopupView
{
    public BoostBattleMenuUIView()
    {
        TemplatePathList.Add(GUITemplatePaths.BOOST_BATTLE_MENU);
        WindowTitle = "戦利品を増やせます";
        WindowType = PopupWindowType.Large;
        foreach (var (name, ticket) in GetTickets())
        {
            if (ticket == null)
                continue;
            Properties.Add(Text(name + "CountLabel", ticket.Number + "個"));
            Properties.Add(Text(name + "DescriptionLabel", "\u3000 " + UIUtils.ToUseDescription(ticket)));
            Properties.Add(Picture(name + "Icon", UIUtils.GetFontIconName(ticket)));
        }
    }

    /// <summary>Returns a ticket to offer for each kind of boost (null if none exists), and the prefix in the names of its UI elements.</summary>
    internal static (string Name, BoostBattleTicket? Ticket)[] GetTickets() =>
    [
        ("Treasure", BoostBattleTicket.GetByBoostType(GameEnvironment.GetCurrentPlayer()!.ItemBox, BoostBattleType.EvolutionMaterial)),
        ("Exp", BoostBattleTicket.GetByBoostType(GameEnvironment.GetCurrentPlayer()!.ItemBox, BoostBattleType.Exp)),
    ];
}
