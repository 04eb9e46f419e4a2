namespace Tovari;

public enum CardBoxDisableLevel
{
    Enabled,

    /// <summary>Dark, and deaf to touches.</summary>
    Disabled,

    /// <summary>Only looks so.</summary>
    DisplayDisabled,
}

/// <summary>
/// What a task wants of the cards or items of the player. The window keeps the page and the choice in here.
/// </summary>
public class InventoryState<T> where T : class, ICardBoxElement
{
    public string? Title { get; set; }

    /// <summary>Gets null for the empty slot. True closes the window. Without it a touch tells more about the element.</summary>
    public Func<T?, bool>? SelectCallback { get; set; }

    /// <summary>Which elements are listed; null lists all.</summary>
    public Func<T, bool>? FilterFunc { get; set; }

    public Func<T?, CardBoxDisableLevel>? DisableCheckFunc { get; set; }

    /// <summary>Tells the player who touches a refused element why he can't have it.</summary>
    public Func<T, string>? GetReason { get; set; }

    /// <summary>The same in a word, which stands on the element.</summary>
    public Func<T, string>? GetTag { get; set; }

    /// <summary>The standard order: the first key that tells two cards apart decides.</summary>
    public List<(CardBoxSubview.SortType Type, SortOrderType Order)>? DefaultSortStatusList { get; set; }

    /// <summary>Gets the choice whenever it has changed.</summary>
    public Action<List<T>>? ToggleCallback { get; set; }

    /// <summary>Lets the player choose several. Gets them when he is done.</summary>
    public Action<List<T>>? MultiSelectCallback { get; set; }

    /// <summary>With 1 or less a new choice replaces the old one.</summary>
    public int MaxSelectionAmount { get; set; }

    /// <summary>Begins with an empty slot that stands for nothing.</summary>
    public bool IsAllowEmpty { get; set; }

    public InventoryBoxUIView<Card>.SideMenuType? MenuType { get; set; }

    /// <summary>The card that the chosen ones are for.</summary>
    public Card? BaseCard { get; set; }

    /// <summary>Refuses cards that are locked or in use.</summary>
    public bool IsCheckProtected { get; set; }

    /// <summary>Runs whenever a window of this state has closed.</summary>
    public Action? CloseCallback { get; set; }

    /// <summary>Runs when the player has gone back from the window, which is gone then.</summary>
    public Action? BackCallback { get; set; }

    public SEClips TouchSE { get; set; }

    /// <summary>Whose general counts for the cards' values; without one they are the plain ones.</summary>
    public Player? Owner { get; set; }

    public Team? Team { get; set; }

    public IBarrack? Barrack { get; set; }

    /// <summary>What a reinforcement castle still has room for.</summary>
    public int RemainingSpace { get; set; }

    /// <summary>Shows when there is nothing to list.</summary>
    public string? EmptyLabelText { get; set; }

    public bool IsPaging { get; set; }

    /// <summary>The choice, in the order in which it was made.</summary>
    public List<T>? MultiSelectionSet { get; set; }

    /// <summary>The first element of the page.</summary>
    public int DisplayRangeStart { get; set; }

    /// <summary>The last one.</summary>
    public int DisplayRangeEnd { get; set; }

    public int ItemsPerPage { get; set; }

    /// <summary>Gets each new window before it lists anything.</summary>
    public Action<GUIView>? OnCreateUIView { get; set; }
}
