using Tovari.Engine;

namespace Tovari;

/// <summary>Lists the units in a reinforcement castle, and how many there are of each.</summary>
public class CardListPopupUIAction : GUISharedViewAction<CardListPopupUIView>
{
    private CardListPopupUIAction(string title, List<Card> cards, List<int> unitCounts, int notAvailableIndex, int curCost, int maxCost)
    {
        View.WindowTitle = title;
        View.Rows = [.. cards.Zip(unitCounts, (card, count) => (card, count))];
        (View.NotAvailableIndex, View.CardClicked) = (notAvailableIndex, GameLogicComponent.UseNetwork() ? ShowSender : null);
        Properties.Add(new GUIViewInfo { Name = "UnitGauge", Value = (float)curCost / maxCost });
        Properties.Add(Text("ValueLabel", $"{curCost}/{maxCost}"));
        OnClick("OkButton", View.Close);
    }

    public static void CreatePerformForReinforcementCastleInfo(ReinforcementCastle castle)
    {
        var (cards, counts) = castle.GetContentsForCardList(out var notAvailableIndex);
        CreatePerformForReinforcementCastleInfo(castle.Field.User!.Name, cards, counts, notAvailableIndex, castle.TotalCost, castle.MaxCapacity);
    }

    /// <param name="notAvailableIndex">Index of the first row whose units can't join the next battle; −1 for none.</param>
    public static void CreatePerformForReinforcementCastleInfo(
        string targetName, List<Card> cards, List<int> unitCounts, int notAvailableIndex, int curCost, int maxCost)
        => new CardListPopupUIAction(UIUtils.ToPlainText(targetName) + "の援軍", cards, unitCounts, notAvailableIndex, curCost, maxCost).Perform();

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        SendStatistics("OpenSupportDetail", "");
    }

    /// <summary>Sends usage statistics to the server.</summary>
    private void SendStatistics(string label, string detail)
        => GameLogicComponent.AddFutureBlockingObservers(GameLogicComponent.ExecuteServerService(new SendSimpleKPICommand(label, detail)), static () => { });

    /// <summary>Shows which player has sent a unit.</summary>
    private void ShowSender(Card card)
    {
        const string Title = "援軍の送り主";
        GameLogicComponent.WhenAnswered(GameLogicComponent.ExecutePlayerService(new GetOtherPlayerCommand(card.OwnerId)), answer =>
        {
            if (answer.GetOtherPlayerResult != GetOtherPlayerResult.Success)
            {
                MessageBoxUIAction.CreatePopup(Title, answer.GetOtherPlayerResult == GetOtherPlayerResult.TargetIdMyself
                    ? "自分が送った援軍です。"
                    : "プレイヤーが見つかりませんでした。");
                return;
            }
            new UserPopupMenuUIAction(Title, answer, visiting: false).Perform();
            SendStatistics("OpenSupportUnitsDetail", $"sendUserId:{answer.Player!.Id} sendUnitId:{card.Type.Id}");
        });
    }
}

public class CardListPopupUIView : GUIPopupView
{
    /// <summary>Scale of a row, so that two fit side by side.</summary>
    private const float RowScale = 0.92f;

    public CardListPopupUIView()
    {
        WindowType = PopupWindowType.Large;
        TemplatePathList.Add(GUITemplatePaths.POPUPWINDOW_CARD_BOX);
        TemplatePathList.Add(GUITemplatePaths.REINF_CONTENTS_DIALOG);
    }

    public List<(Card Card, int Count)> Rows { get; set; } = [];

    /// <summary>Index of the first row whose units can't join the next battle; −1 for none.</summary>
    public int NotAvailableIndex { get; set; } = -1;

    /// <summary>Called when the player clicks a card that a player has sent. Null offline, because only a server has the sender's data.</summary>
    public Action<Card>? CardClicked { get; set; }

    protected override void OnCreated()
    {
        base.OnCreated();
        UpdateProperty(Visible("EmptyLabel", Rows.Count == 0));
        UpdateProperty(Visible("WaitingLabel", NotAvailableIndex >= 0));
        var grid = FirstordefaultComponent<UISortedGrid>()!;
        var template = SafeUIUtils.LoadTemplateWithAspectRatio(CardRow.TemplatePath);
        for (var i = 0; i < Rows.Count; i++)
        {
            var row = AddChild(grid.SceneObject, template);
            row.Transform.LocalScale *= RowScale;
            var (entry, (card, count)) = (row.GetComponent<VKUIDragPanelContentComponent>()!, Rows[i]);
            CardRow.Show(entry, card, UIUtils.ToCount(count), NotAvailableIndex < 0 || i < NotAvailableIndex);
            var button = row.GetComponent<VKUIButtonComponent>()!;
            if (CardClicked != null && card.OwnerId > 0)
                button.ClickEvent += _ => CardClicked(card);
            else
                button.MakeStatic();
        }
        grid.Reposition();
    }
}
