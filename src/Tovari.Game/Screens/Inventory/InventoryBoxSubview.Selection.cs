using Tovari.Engine;

namespace Tovari;

/// <summary>The choice of several elements. The state keeps it; the marks on the squares follow it.</summary>
public abstract partial class InventoryBoxSubview<T>
{
    private static readonly Color SELECTED_COLOR = new(0.275f, 0.275f, 0.275f);

    /// <summary>By their numbers. Those without an element wait below the list.</summary>
    private readonly List<SelectionLabelComponent> multiSelectionLabels = [];

    public bool IsMultiSelect { get; }

    public int MaxSelectionAmount { get; }

    public List<T> MultiSelectionSet => State.MultiSelectionSet!;

    /// <summary>Otherwise each choice replaces the one before.</summary>
    public bool IsMultiSelectable() => MaxSelectionAmount > 1;

    /// <summary>Chooses an element or lets it go. More than the limit can't be chosen.</summary>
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
            Hide(mark);
        State.MultiSelectionSet = [];
    }

    /// <summary>Takes the marks from what isn't chosen any more, or isn't on this page.</summary>
    public void UpdateMultiSelectionLabels()
    {
        for (var i = 0; i < multiSelectionLabels.Count; i++)
        {
            if (i >= MultiSelectionSet.Count
                || multiSelectionLabels[i].CardBoxElement is not T element
                || !MultiSelectionSet.Contains(element)
                || !cachedICardBoxElements.Contains(element))
                Hide(multiSelectionLabels[i]);
        }
    }

    private void AddNumberGameObject(SceneObject obj, T element, ref Color color, ref Color labelColor)
    {
        var place = IsMultiSelect ? MultiSelectionSet.IndexOf(element) : -1;
        if (place < 0)
            return;
        if (IsMultiSelectable())
            (color, labelColor) = (SELECTED_COLOR, LABEL_UNSELECTABLE_COLOR);
        while (multiSelectionLabels.Count <= place)
            multiSelectionLabels.Add(InstantiateMultiSelectLabel(multiSelectionLabels.Count + 1));
        var mark = multiSelectionLabels[place];
        if (mark.Transform.Parent == obj.Transform)
            return;
        if (multiSelectionLabels.Find(other => other.CardBoxElement == (ICardBoxElement)element) is { } old)
            Hide(old);
        mark.Transform.SetParent(obj.Transform, Parenting.KeepLocal);
        mark.SceneObject.SetActive(true);
        mark.CardBoxElement = element;
    }

    private SelectionLabelComponent InstantiateMultiSelectLabel(int number)
    {
        var it = SafeUIUtils.InstantiateWithAspectRatio(
            IsMultiSelectable() ? GUITemplatePaths.CARD_MULTI_SELECT_LABEL : GUITemplatePaths.CARD_SINGLE_SELECT_LABEL, ContentObject!.Transform);
        it.SetLayerRecursively(0);
        if (IsMultiSelectable())
            it.GetComponentInChildren<Label>(includeInactive: true)!.Text = number.ToString();
        it.SetActive(false);
        var mark = it.GetComponent<SelectionLabelComponent>()!;
        mark.Number = number;
        return mark;
    }

    private void Hide(SelectionLabelComponent mark)
    {
        mark.CardBoxElement = null;
        if (!mark.Exists())
            return;
        mark.Transform.SetParent(ContentObject!.Transform, Parenting.KeepLocal);
        mark.SceneObject.SetActive(false);
    }
}
