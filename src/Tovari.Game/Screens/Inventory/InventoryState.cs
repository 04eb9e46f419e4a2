namespace Tovari;

public enum CardBoxDisableLevel
{
    Enabled,

    /// <summary>Looks disabled and can't be selected.</summary>
    Disabled,

    /// <summary>Looks disabled, but taps are still passed to the window's callback.</summary>
    DisplayDisabled,
}

/// <summary>
/// Specifies what an inventory window lists, and what the player can select. Also stores the current page and the selection.
/// </summary>
public class InventoryState<T> where T : class, ICardBoxElement
{
    public string? Title { get; set; }

    /// <summary>
    /// Called with the selected element; null for the empty slot. Returns whether the window closes. If unset, taps in the card box and the item box
    /// open details. If <see cref="MultiSelectCallback"/> is set as well, taps only select or deselect elements.
    /// </summary>
    public Func<T?, bool>? SelectCallback { get; set; }

    /// <summary>Returns whether to list an element; null for no filter.</summary>
    public Func<T, bool>? FilterFunc { get; set; }

    public Func<T?, CardBoxDisableLevel>? DisableCheckFunc { get; set; }

    /// <summary>Returns the reason why an element can't be selected, as text for the player.</summary>
    public Func<T, string>? GetDisabledReason { get; set; }

    /// <summary>Returns one word that is shown on an element that can't be selected, and explains why.</summary>
    public Func<T, string>? GetDisabledTag { get; set; }

    /// <summary>The default sort keys. Later ones decide between elements that are equal in the earlier ones.</summary>
    public List<(CardBoxSubview.SortType Type, SortOrderType Order)>? DefaultSortStatusList { get; set; }

    /// <summary>Called with the selection after the player has changed it.</summary>
    public Action<List<T>>? ToggleCallback { get; set; }

    /// <summary>Called with the selected elements when the player confirms his selection.</summary>
    public Action<List<T>>? MultiSelectCallback { get; set; }

    /// <summary>Maximum number of selected elements. With 1 or less, a new selection replaces the old one.</summary>
    public int MaxSelectionAmount { get; set; }

    /// <summary>Whether the list begins with an empty slot, for selecting nothing.</summary>
    public bool IsAllowEmpty { get; set; }

    public InventoryBoxUIView<Card>.SideMenuType? MenuType { get; set; }

    /// <summary>The card for which others are selected, for example the card to train.</summary>
    public Card? BaseCard { get; set; }

    /// <summary>Whether cards that are locked or in use can't be selected.</summary>
    public bool IsCheckProtected { get; set; }

    /// <summary>Called whenever a window with this state has been closed.</summary>
    public Action? CloseCallback { get; set; }

    /// <summary>Called when the player has gone back from the window. The window is already closed then.</summary>
    public Action? BackCallback { get; set; }

    public SEClips TouchSE { get; set; }

    /// <summary>The player whose general's bonuses are included in the cards' values; null for values without them.</summary>
    public Player? Owner { get; set; }

    public Team? Team { get; set; }

    public IBarrack? Barrack { get; set; }

    /// <summary>Free space in the reinforcement castle to which the selected card will be sent.</summary>
    public int RemainingSpace { get; set; }

    public string? EmptyLabelText { get; set; }

    public bool IsPaging { get; set; }

    /// <summary>The selected elements, in the order of their selection.</summary>
    public List<T>? MultiSelectionSet { get; set; }

    /// <summary>Index of the first element on the page.</summary>
    public int DisplayRangeStart { get; set; }

    /// <summary>Index of the last element on the page, if the page is full.</summary>
    public int DisplayRangeEnd { get; set; }

    public int ItemsPerPage { get; set; }

    /// <summary>Called with each new window before it lists anything.</summary>
    public Action<GUIView>? OnCreateUIView { get; set; }
}
