/*
 * Lists the released cards with a bonus in a score event, and offers a button to the gacha. The
 * constructor hands the bonus setting to the view before Perform, because OnCreated builds the
 * list from it. SetSpecialCards adds a row for each card and passes its rates, in order, to
 * ScoreEventSpecialCardInfoComponent. That component shows the range, and opens the full table in
 * a message box.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Lists the cards that earn more points in an event.</summary>
public class ScoreEventSpecialCardsPopupAction : GUISharedViewAction<ScoreEventSpecialCardsPopupView>
{
    public ScoreEventSpecialCardsPopupAction(ScoreEventBonusSetting scoreBonusSetting)
    {
        View.BonusSetting = scoreBonusSetting;
        Properties.Add(OnlineFeatures.GetButton("ToGachaButton", _ => OpenGacha()));
    }

    public static void CreateAndPerform(ScoreEventBonusSetting scoreBonusSetting, SceneObject? sender = null) =>
        new ScoreEventSpecialCardsPopupAction(scoreBonusSetting).Perform(sender);

    /// <summary>
    /// The popup closes first, and the field is requested before the gacha screen opens.
    /// </summary>
    private void OpenGacha()
    {
        View.Close();
        // Builds the player's own field, unless it exists already.
        GameLogicComponent.TryToStartCreateField(GameMode.BUILD, disableLoader: false, LoadingMode.Normal);
        new PremiumGachaUIAction(-1, -1).Perform();
    }
}

public class ScoreEventSpecialCardsPopupView : GUIPopupView
{
    public ScoreEventSpecialCardsPopupView()
    {
        WindowType = PopupWindowType.Large;
        WindowTitle = "特別将兵一覧";
        TemplatePathList.Add(GUITemplatePaths.SCORE_EVENT_SPECIAL_CARD_POPUP);
    }

    public ScoreEventBonusSetting BonusSetting { get; set; } = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        SetSpecialCards(BonusSetting.GetAllSpecialCardTypes());
    }

    /// <summary>Lists the cards, sorted by their bonus without limit breaks, the highest first.</summary>
    private void SetSpecialCards(Dictionary<CardType, IReadOnlyDictionary<int, int>> cards)
    {
        var grid = RootObject!.GetComponentInNamedChild<Grid>("SpecialCard_Grid", includeInactive: true)!;
        // Removes rows that are already in the grid, so that the new ones aren't appended to them.
        UIUtils.Clear(grid);
        // Key 0 holds the rate without limit breaks. A card without that key counts as 0 and sorts
        // behind those with a positive rate. Equal rates are ordered by card id, which keeps the
        // list stable.
        foreach (var (type, rates) in cards.Where(static card => card.Key.GetIsReleased())
            .OrderByDescending(static card => card.Value.GetValueOrDefault(0)).ThenBy(static card => card.Key.Id))
        {
            var row = UIUtils.AddCardType(grid, GUITemplatePaths.SCORE_EVENT_SCROLL_ITEM_SPECIAL_CARD_INFO, type, "").SceneObject;
            // The rates must be sorted by key, because Initialize takes the position in the array
            // as the number of limit breaks. This holds if the keys run from 0 without gaps.
            row.GetComponentInChildren<ScoreEventSpecialCardInfoComponent>(includeInactive: true)!
                .Initialize(type.Name ?? "", [.. rates.OrderBy(static rate => rate.Key).Select(static rate => rate.Value)]);
        }
        // Comes after the loop, so that the layout covers every row added.
        grid.Reposition();
    }
}

/// <summary>A card in the list, with its bonus.</summary>
public class ScoreEventSpecialCardInfoComponent : Component
{
    [TemplateField] private Label nameLabel;
    [TemplateField] private Label rateLabel;
    [TemplateField] private VKUIButtonComponent detailButton;

    /// <param name="percentages">The bonus for each number of limit breaks, from 0, in percent.</param>
    public void Initialize(string name, int[] percentages)
    {
        nameLabel.Text = name;
        // Needs at least one rate. Rates of 10, 15 and 20 give "10 ～ 20%" and a detail button,
        // while 10, 10 and 10 give "10%" and no button.
        var isConstant = percentages[0] == percentages[^1];
        rateLabel.Text = isConstant ? $"{percentages[0]}%" : $"{percentages[0]} ～ {percentages[^1]}%";
        detailButton.SceneObject.SetActive(!isConstant);
        var details = name + "\n" + string.Concat(percentages.Select(static (rate, count) => $"\n上限突破 {count}回 ： {rate}%"));
        // Adds a handler instead of replacing one, so Initialize should run once per row. A second
        // call would open two message boxes per click.
        detailButton.ClickEvent += _ => MessageBoxUIAction.CreatePopup("獲得イベントポイント上昇率", details);
    }
}
