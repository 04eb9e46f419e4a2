using Tovari.Engine;

namespace Tovari;

/// <summary>The selected elements. They are stored in the <see cref="InventoryState{T}"/>, and have marks on their icons.</summary>
public abstract partial class InventoryBoxSubview<T>
{
    private static readonly Color SELECTED_COLOR = new(0.275f, 0.275f, 0.275f);

    /// <summary>The marks, in the order of their numbers. Unused marks are hidden.</summary>
    private readonly List<SelectionLabelComponent> multiSelectionLabels = [];

    /// <summary>Whether taps select or deselect elements. The player then confirms the selection, which can be limited to one element.</summary>
    public bool IsMultiSelect { get; }

    public int MaxSelectionAmount { get; }

    public List<T> MultiSelectionSet => State.MultiSelectionSet!;

    /// <summary>Returns whether several elements can be selected. Otherwise a new selection replaces the old one.</summary>
    public bool IsMultiSelectable() => MaxSelectionAmount > 1;

    /// <summary>Selects or deselects an element. If several can be selected and the limit is reached, doesn't select another one.</summary>
    public void ToggleSelection(T elem)
    {
        if (MultiSelectionSet.Remove(elem))
            return;
        if (!IsMultiSelectable())
            MultiSelectionSet.Clear();
        else if (MultiSelectionSet.Count >= MaxSelectionAmount)
            return;
        MultiSelectionSet.Add(elem);
    }

    public void ResetMultiSelection()
    {
        foreach (var mark in multiSelectionLabels)
            HideMark(mark);
        State.MultiSelectionSet = [];
    }

    /// <summary>Hides the marks of elements that are no longer selected, or not on this page.</summary>
    public void UpdateMultiSelectionLabels()
    {
        for (var i = 0; i < multiSelectionLabels.Count; i++)
        {
            if (i >= MultiSelectionSet.Count
                || multiSelectionLabels[i].CardBoxElement is not T element
                || !MultiSelectionSet.Contains(element)
                || !cachedICardBoxElements.Contains(element))
                HideMark(multiSelectionLabels[i]);
        }
    }

    /// <summary>Marks the icon of a selected element, and darkens it if several elements can be selected.</summary>
    private void AddNumberGameObject(SceneObject obj, T element, ref Color color, ref Color labelColor)
    {
        var index = IsMultiSelect ? MultiSelectionSet.IndexOf(element) : -1;
        if (index < 0)
            return;
        if (IsMultiSelectable())
            (color, labelColor) = (SELECTED_COLOR, LABEL_UNSELECTABLE_COLOR);
        while (multiSelectionLabels.Count <= index)
            multiSelectionLabels.Add(InstantiateMultiSelectLabel(multiSelectionLabels.Count + 1));
        var mark = multiSelectionLabels[index];
        if (mark.Transform.Parent == obj.Transform)
            return;
        if (multiSelectionLabels.Find(other => other.CardBoxElement == (ICardBoxElement)element) is { } previousMark)
            HideMark(previousMark);
        mark.Transform.SetParent(obj.Transform, Parenting.KeepLocalTransform);
        mark.SceneObject.SetActive(true);
        mark.CardBoxElement = element;
    }

    private SelectionLabelComponent InstantiateMultiSelectLabel(int number)
    {
        var labelObject = SafeUIUtils.InstantiateWithAspectRatio(
            IsMultiSelectable() ? GUITemplatePaths.CARD_MULTI_SELECT_LABEL : GUITemplatePaths.CARD_SINGLE_SELECT_LABEL, ContentObject!.Transform);
        labelObject.SetLayerRecursively(0);
        if (IsMultiSelectable())
            labelObject.GetComponentInChildren<Label>(includeInactive: true)!.Text = number.ToString();
        labelObject.SetActive(false);
        var mark = labelObject.GetComponent<SelectionLabelComponent>()!;
        mark.Number = number;
        return mark;
    }

    private void HideMark(SelectionLabelComponent mark)
    {
        mark.CardBoxElement = null;
        if (!mark.Exists())
            return;
        mark.Transform.SetParent(ContentObject!.Transform, Parenting.KeepLocalTransform);
        mark.SceneObject.SetActive(false);
    }
}
