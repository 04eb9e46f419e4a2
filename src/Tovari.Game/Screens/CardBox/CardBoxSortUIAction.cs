using Tovari.Engine;
using static Tovari.CardBoxSubview;

namespace Tovari;

/// <summary>Lets the player select a sort order. Closing the window without a selection keeps the current one.</summary>
public class CardBoxSortUIAction : GUISharedViewAction<CardBoxSortUIView>
{
    private readonly Action<SortType> action;
    private readonly SortType currentSortType;

    public CardBoxSortUIAction(Action<SortType> action, SortType currentSortType)
    {
        (this.action, this.currentSortType) = (action, currentSortType);
        foreach (var type in CardBoxSortUIView.SortTypes)
            OnClick(CardBoxSortUIView.GetButtonName(type), () => OnSelect(type));
        View.CloseObservers += OnCloseSortView;
    }

    protected override void OnPerform(SceneObject? sender)
    {
        View.Create();
        View.UpdateButtonColor(currentSortType);
    }

    private void OnSelect(SortType type)
    {
        View.CloseObservers -= OnCloseSortView;
        View.Close();
        action(type);
    }

    private void OnCloseSortView()
    {
        View.CloseObservers -= OnCloseSortView;
        action(currentSortType);
    }
}

public class CardBoxSortUIView : GUISinglePopupView
{
    public CardBoxSortUIView()
    {
        WindowTitle = "表示順を選択してください";
        CancelAutoClose = true;
        WindowType = PopupWindowType.Large;
        TemplatePathList.Add(GUITemplatePaths.CARD_SORT_MENU);
    }

    /// <summary>The sort orders that the player can select.</summary>
    public static IEnumerable<SortType> SortTypes => Enum.GetValues<SortType>().Where(static type => GetButtonName(type).Length > 0);

    /// <summary>
    /// Returns the name of the button for an order, or an empty string for an order that the player can't select. <see cref="SortType.Cost"/> has no
    /// button, because <see cref="SortType.Mana"/> sorts by the cost.
    /// </summary>
    public static string GetButtonName(SortType type) => type switch
    {
        SortType.Default => "SortTypeButton_Default",
        SortType.UnitCount => "SortTypeButton_Count",
        SortType.Strength => "SortTypeButton_Strength",
        SortType.Element => "SortTypeButton_Element",
        SortType.Rarity => "SortTypeButton_Rarity",
        SortType.Level => "SortTypeButton_Level",
        SortType.Hp => "SortTypeButton_HP",
        SortType.Role => "SortTypeButton_Skill",
        SortType.Mana => "SortTypeButton_Mana",
        SortType.Id => "SortTypeButton_Get",
        SortType.Evolution => "SortTypeButton_Evolution",
        SortType.Name => "SortTypeButton_Name",
        _ => "",
    };

    /// <summary>Highlights the button of the current order.</summary>
    public void UpdateButtonColor(SortType type)
    {
        if (FastFindInChildrenCache(GetButtonName(type))?.FindInChildren("Background")?.GetComponent<SpriteWidget>() is { } picture)
            picture.SpriteName += "_on";
    }
}
