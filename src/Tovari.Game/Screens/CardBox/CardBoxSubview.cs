using System.Collections;
using Tovari.Engine;

namespace Tovari;

/// <summary>The list in the card box, which is either divided into pages or scrolls.</summary>
public class CardBoxSubview : InventoryBoxSubview<Card>
{
    private readonly CardBoxSorter sorter;

    /// <summary>The window's own rule for which cards are marked as new; null for the default rule.</summary>
    private readonly ICustomNewRibbon? customRibbon;

    /// <summary>Keeps the loading indicator visible until the first icons exist; null otherwise.</summary>
    private Loader.LoadInstance? runningLoad;

    /// <summary>Number of calls of <see cref="GenerateElementsCoroutine"/>. A new call stops the previous one.</summary>
    private int startedPageCount;
    private bool hasWindowSize;

    public CardBoxSubview(CardBoxSubviewSettings settings) : base(settings)
        => (sorter, customRibbon, SelectedSortOrder) = (settings.Sorter, settings.ParentInterface as ICustomNewRibbon, settings.SortType ?? SortType.Default);

    /// <summary>Implemented by windows that have their own rule for which cards are marked as new.</summary>
    public interface ICustomNewRibbon
    {
        bool IsActiveNewRibbon(Card card);
    }

    public SortType SelectedSortOrder { get; set; }

    /// <summary>The selected cards, in the order of their selection.</summary>
    public List<Card> MultiSelectionCards => [.. MultiSelectionSet];

    private Grid CardGrid => ContentObject!.GetComponentInChildren<Grid>(includeInactive: true)!;

    public override void Reorder(bool showDialog)
    {
        if (!showDialog)
        {
            ReorderInternal(SelectedSortOrder);
            return;
        }
        SelectSortType(type =>
        {
            if (type == SelectedSortOrder)
                return;
            ReorderInternal(type);
            (View as CardBoxUIView)?.RefreshAll();
        });
    }

    /// <summary>Replaces the listed cards by the given ones if they differ. Returns whether they do.</summary>
    public bool TryUpdateCards(IEnumerable<Card> cards)
    {
        List<Card> current = [.. cards];
        if (GetKeys(current).SetEquals(GetKeys(InventoryBoxElements.OfType<Card>())))
            return false;
        InventoryBoxElements.Clear();
        InventoryBoxElements.AddRange(current);
        Create();
        return true;

        static HashSet<(long, int)> GetKeys(IEnumerable<Card> cards) => [.. cards.Select(static card => (card.Id, card.Type.Id))];
    }

    /// <summary>Opens the popup for selecting a sort order. The list can't be scrolled until the popup closes.</summary>
    public void SelectSortType(Action<SortType> action)
    {
        PauseScroll(true);
        new CardBoxSortUIAction(type =>
        {
            PauseScroll(false);
            action(type);
        }, SelectedSortOrder).Perform();
    }

    protected override bool IsActiveNewRibbon(SceneObject obj, Card elem) => customRibbon?.IsActiveNewRibbon(elem) ?? base.IsActiveNewRibbon(obj, elem);

    protected override IEnumerator GenerateElementsCoroutine()
    {
        var page = ++startedPageCount;
        if (!hasWindowSize)
        {
            // The area for the list gets its final size in the window's first frame, and the list may be created again before that.
            yield return null;
            if (page != startedPageCount)
                yield break;
            runningLoad ??= Loader.StartLoad();
            yield return null;
            if (page != startedPageCount)
                yield break;
            hasWindowSize = true;
        }
        SetDisplayRangeEnd();
        var (frame, square) = (SafeUIUtils.LoadTemplateWithAspectRatio(GUITemplatePaths.CARD_BOX_CARD_SCROLL_ITEM),
            SafeUIUtils.LoadTemplateWithAspectRatio(GUITemplatePaths.CARD_BOX_CARD_SCROLL_ITEM_DELAY));
        var (first, end) = (State.DisplayRangeStart, Math.Min(State.DisplayRangeEnd + 1, InventoryBoxElements.Count));
        for (var i = first; i < end; i++)
        {
            var item = CreateScrollElement(i, SUB_ELEMENT_NAME, frame);
            item.Name = SUB_ELEMENT_NAME;
            AddChild(item, isExecuteSort: false);
        }
        EndLoad();
        ResetPosition();
        SortPosition();
        for (var i = first; i < end; i++)
        {
            var item = ObjectList[i - first];
            Scene.Instantiate(square, item.Transform).SetLayerRecursively(0);
            SetElement(item, i);
            if ((i - first + 1) % CREATE_ELEMENT_STEP != 0)
                continue;
            yield return null;
            if (page != startedPageCount)
                yield break;
        }
        OnGenerated();
    }

    protected override IEnumerator UpdateIsActiveByCameraScrollCoroutine()
    {
        yield return null;
        var (min, max) = ViewCamera!.View;
        var columns = (InventoryBoxElements.Count - 1) / CardGrid.Rows + 1;
        // A page fits into the window, but must still react to drags, because they turn the page.
        ViewCamera.AlwaysAcceptsDrags = State.IsPaging;
        isActiveByCameraScroll = State.IsPaging || max.X - min.X < CardGrid.CellWidth * CardGrid.Transform.LocalScale.X * columns;
        SetDragTarget();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        EndLoad();
    }

    private void EndLoad()
    {
        runningLoad?.Dispose();
        runningLoad = null;
    }

    private void SetDisplayRangeEnd()
    {
        if (!State.IsPaging)
        {
            State.DisplayRangeEnd = InventoryBoxElements.Count - 1;
            return;
        }
        var room = View.RootObject!.FindInChildren("ScrollParent")!.GetComponent<Widget>()!.Size;
        State.ItemsPerPage = Math.Max(CountCells(room.X, CardGrid.CellWidth) * CountCells(room.Y, CardGrid.CellHeight), 1);
        State.DisplayRangeEnd = State.DisplayRangeStart + State.ItemsPerPage - 1;
        View.UpdateProperties([GetPagesInfo()]);

        // The area is exactly three rows high. At some window sizes, a rounding error makes it slightly smaller.
        static int CountCells(float length, float cellLength) => (int)(length / cellLength + 0.01f);
    }

    private void ReorderInternal(SortType type)
    {
        SelectedSortOrder = type;
        var cards = InventoryBoxElements.OfType<Card>().ToList();
        ReorderInternal(cards, sorter, DefaultLabelFuncList, labelFunc, type);
        InventoryBoxElements.Clear();
        if (AllowEmpty)
            InventoryBoxElements.Add(null);
        InventoryBoxElements.AddRange(cards);
    }

    public record CardBoxSubviewSettings : InventoryBoxSettings
    {
        /// <summary>The order in which the list opens; null for the default order.</summary>
        public SortType? SortType { get; init; }

        public required CardBoxSorter Sorter { get; init; }
    }

    public enum SortType : byte
    {
        /// <summary>The default order of the current task.</summary>
        Default,
        UnitCount,
        Strength,

        /// <summary>The branch, not the <see cref="CardElement"/>.</summary>
        Element,
        Rarity,
        Level,
        Hp,

        /// <summary>The strength of the units' attack or healing.</summary>
        Role,
        Cost,
        Mana,

        /// <summary>The order in which the player has received the cards.</summary>
        Id,
        Evolution,
        Name,

        /// <summary>The ID of the card type.</summary>
        CardId,
        CanJoinTeam,
        CanJoinBarrack,
        CanReinforce,
        CanCombine,
        CanEvolution,
        None,
        OpenSideStory,

        /// <summary>Whether the player can do without the card: he has another card of the same hero, or the hero has no side story.</summary>
        CanSpare,
    }

    /// <summary>Sorts the cards. If there is a text for the value by which they are sorted, it becomes the first text on each card.</summary>
    /// <param name="labelFunc">The texts that alternate on each card. This method replaces the contents of the list.</param>
    public static void ReorderInternal(
        List<Card> elements, CardBoxSorter sorter, List<Func<Card, string>> defaultLabelFuncList, List<Func<Card, string>> labelFunc, SortType type)
    {
        if (type != SortType.None)
            sorter.Sort(elements, type, SortOrderType.Descending);
        Func<Card, string>? first = type switch
        {
            SortType.Default or SortType.Element or SortType.Id or SortType.Evolution or SortType.None or SortType.OpenSideStory or SortType.CanSpare => null,
            SortType.UnitCount => sorter.SortByUnitCountLabel,
            SortType.Strength => sorter.SortByStrengthLabel,
            SortType.Rarity => sorter.SortByRarityLabel,
            SortType.Level => sorter.SortByLevelLabel,
            SortType.Hp => sorter.SortByHpLabel,
            SortType.Role => sorter.SortByRoleLabel,
            SortType.Mana => sorter.SortByManaLabel,
            SortType.Name => sorter.SortByNameLabel,
            _ => labelFunc.FirstOrDefault(),
        };
        labelFunc.Clear();
        if (first != null)
            labelFunc.Add(first);
        labelFunc.AddRange(defaultLabelFuncList.Where(label => label != first));
    }
}
