/*
 * Keeps one MagicScrollItemComponent per entry of a content list and reuses these slots when the
 * list changes. UpdateContents only swaps the list; Refresh then adds or destroys slots until the
 * counts match and shows every entry again. UpdateTimes is the cheap path between refreshes, as it
 * redraws just the last slot. Clicks and holds reach the two actions passed to the constructor,
 * with the slot's element as the argument.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>One row of the laboratory's window.</summary>
public class MagicSubview : GUIScrollSubviewPerPage
{
    private readonly bool needAmount;
    private readonly bool needRemoveButton;
    private readonly bool needTime;
    private readonly Action<VKUIElementComponent>? clickedAction;
    private readonly Action<VKUIElementComponent>? holdAction;
    /// <summary>
    /// Matches contents index by index after GenerateElements. Between UpdateContents and Refresh,
    /// the two lists can differ in length.
    /// </summary>
    private readonly List<MagicScrollItemComponent> contentList = new(5);
    private readonly MagicLaboratory labo;
    private IReadOnlyList<MagicScrollItemComponent.ElementInfo?> contents;
    private Template? contentPrefab;

    /// <param name="contents">One item per slot; null for an empty slot.</param>
    public MagicSubview(
        MagicLaboratoryUIView view, SceneObject? contentObject, string templatePath,
        IReadOnlyList<MagicScrollItemComponent.ElementInfo?> contents, bool needAmount, bool needRemoveButton, bool needTime,
        Action<VKUIElementComponent>? clickedAction, Action<VKUIElementComponent>? holdAction) : base(view, contentObject)
    {
        elementTemplatePath = templatePath;
        // The view's Labo must be set before a row is constructed, because the slots use it to
        // find out which spells are locked.
        labo = view.Labo!;
        this.contents = contents;
        (this.needAmount, this.needRemoveButton, this.needTime) = (needAmount, needRemoveButton, needTime);
        (this.clickedAction, this.holdAction) = (clickedAction, holdAction);
    }

    /// <summary>Sets the contents without updating the displayed slots.</summary>
    public void UpdateContents(IReadOnlyList<MagicScrollItemComponent.ElementInfo?> slots) => contents = slots;

    public void Refresh() => GenerateElements();

    /// <summary>Updates the last slot, which shows the spell that is being produced and its remaining time.</summary>
    public void UpdateTimes()
    {
        // Different counts mean that new contents haven't been generated yet, so the last index
        // might not belong to an existing slot. The update is then left to the next Refresh.
        if (needTime && contentList.Count == contents.Count)
            Show(contents.Count - 1);
    }

    protected override void GenerateElements()
    {
        contentPrefab ??= SafeUIUtils.LoadTemplateWithAspectRatio(elementTemplatePath);
        // Surplus slots are taken from the end, so the remaining ones keep their indices. Each is
        // detached from the view before its object is destroyed.
        for (; contentList.Count > contents.Count; contentList.RemoveAt(contentList.Count - 1))
        {
            RemoveChild(contentList[^1].Element);
            Scene.Destroy(contentList[^1].SceneObject);
        }
        while (contentList.Count < contents.Count)
            contentList.Add(AddSlot());
        for (var i = 0; i < contents.Count; i++)
        {
            // Lets the click and hold handlers tell from the element which slot and which spell
            // was meant. A SubIndex of -1 marks an empty slot.
            var element = contentList[i].Element;
            (element.Index, element.SubIndex) = (i, contents[i] is { } info ? (int)info.SpellType.SpellLogicType : -1);
            Show(i);
        }
    }

    private MagicScrollItemComponent AddSlot()
    {
        var slot = View.AddChild(ContentObject, contentPrefab!).GetComponent<MagicScrollItemComponent>()!;
        // The slot isn't in the list yet, so the count equals its future index: the first one is
        // named "MagicScrollItem 0".
        slot.SceneObject.Name = $"MagicScrollItem {contentList.Count}";
        // If the slot has a remove button, only that button calls clickedAction.
        if (clickedAction != null && !needRemoveButton)
            slot.Element.ClickEvent += clickedAction;
        if (holdAction != null)
            slot.Element.HoldEvent += holdAction;
        AddChild(slot.Element);
        return slot;
    }

    private void Show(int index)
    {
        var slot = contentList[index];
        // Only the last slot gets the time gauge: with five entries, that is index 4. The events
        // of AddSlot aren't touched here, since this runs on every update.
        slot.Initialize(
            contents[index], labo, needAmount, needRemoveButton, needTime && index == contents.Count - 1,
            () => clickedAction?.Invoke(slot.Element));
    }
}
