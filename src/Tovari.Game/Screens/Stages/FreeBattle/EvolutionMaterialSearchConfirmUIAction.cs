namespace Tovari;

/// <summary>Asks the player to confirm the price of a search for opponents from whom he can win a certain kind of materials.</summary>
public class EvolutionMaterialSearchConfirmUIAction : MessageBoxUIAction
{
    public EvolutionMaterialSearchConfirmUIAction(string title, string resourceLabel, string resourceAmountLabel, string resourceSprite, Action okAction)
        : base(title, "", okAction, MessageBoxType.OkCancel)
    {
        View.TemplatePathList.Add(GUITemplatePaths.SELECT_MATERIAL_CONFIRM);
        Properties.Add(Text("ResourceLabel", resourceLabel));
        Properties.Add(Text("ResourceAmountLabel", resourceAmountLabel));
        Properties.Add(Text("ResourceAmountLabel2", UIStrings.Get("SEARCH_EVOLUTION_MATERIAL_CONFIRM")));
        Properties.Add(Picture("ResourceSprite", resourceSprite));
    }

    /// <summary>
    /// Searches for opponents after the player has confirmed the price. Opponents for whom he has already paid are shown immediately.
    /// </summary>
    public static void Open(EvolutionMaterialKind kind)
    {
        if (SelectBattlePlayerUIAction.GetPaidOpponents(kind) != null)
        {
            SearchOpponents(kind);
            return;
        }
        var session = GameEnvironment.GetGameLogicComponent()!;
        if (!session.UseNetwork())
        {
            ConfirmPrice(kind);
            return;
        }
        session.WhenAnswered(session.ExecuteBattleService(new GetEvolutionMaterialStatusCommand(kind)), status =>
        {
            if (status.Error == SelectEvolutionMaterialStatus.ErrorType.NONE)
                ConfirmPrice(kind);
            else if (status.Error == SelectEvolutionMaterialStatus.ErrorType.NEED_MORE_CASTLE_LEVEL)
                CreatePopup("情報", UIStrings.Get("SEARCH_EVOLUTION_MATERIAL_ERROR"));
        });
    }

    private static void ConfirmPrice(EvolutionMaterialKind kind)
    {
        var player = Tovari.Player.Instance!;
        var (type, price) = player.CalculateSearchBattleTargetsResource();
        new EvolutionMaterialSearchConfirmUIAction(
            UIStrings.Get("SEARCH_EVOLUTION_MATERIAL_CONFIRM_TITLE"), UIUtils.GetDisplayResourceType(type), UIUtils.ToAmount(price),
            UIUtils.ResourceTypeToSpriteName(type), () =>
            {
                if (player.Resources.GetResourceByType(type)!.CanAfford(price))
                    SearchOpponents(kind);
                else
                    NeedMoreResourceUIAction.Create(player, type, price, () => SearchOpponents(kind), null);
            }).Perform();
    }

    private static void SearchOpponents(EvolutionMaterialKind kind)
    {
        // Some windows, such as the evolution dialog, use the home base, which is removed for a battle.
        GUIStackableView.CloseAllWindows();
        new SelectBattlePlayerUIAction(kind, SelectBattlePlayerUIAction.GetPaidOpponents(kind)).Perform();
    }
}
