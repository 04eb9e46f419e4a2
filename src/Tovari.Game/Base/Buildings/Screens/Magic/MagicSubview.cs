/*
 * Keeps a row of spell slots in step with a list of MagicSlot. UpdateContents stores the list and
 * builds or refreshes the row: GenerateElements reuses the slots there are, removes or adds at the
 * end, and lets each MagicScrollItemComponent draw its content. UpdateTimes is the short way for a
 * running clock. A slot is drawn as empty, locked or filled, and Shows decides what a filled one
 * tells. Clicks reach the caller with the element, whose Index and SubIndex give the place and the
 * spell.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>What a slot of the laboratory's window holds.</summary>
/// <param name="Time">Only for the spell in the making.</param>
public sealed record MagicSlot(SpellType SpellType, int Amount = 0, (TimeSpan Remaining, TimeSpan Total)? Time = null);

/// <summary>One row of the laboratory's window.</summary>
public class MagicSubview : GUIScrollSubviewPerPage
{
    public const string BigSlot = "UI/Prefabs/Statics/MainScene/Panels/ScrollElements/MagicScrollItemBig";
    public const string Slot = "UI/Prefabs/Statics/MainScene/Panels/ScrollElements/MagicScrollItem";

    private readonly Shows shows;
    private readonly Action<VKUIElementComponent>? clickedAction;
    private readonly Action<VKUIElementComponent>? holdAction;
    private readonly List<MagicScrollItemComponent> contentList = new(5);
    private readonly MagicLaboratory labo;
    private IReadOnlyList<MagicSlot?> contents = [];
    private bool isCreated;

    public MagicSubview(
        MagicLaboratoryUIView view, SceneObject? contentObject, string slot, Shows shows,
        Action<VKUIElementComponent>? clickedAction, Action<VKUIElementComponent>? holdAction) : base(view, contentObject)
    {
        elementTemplatePath = slot;
        // Labo must be set on the view before a row is made.
        labo = view.Labo!;
        (this.shows, this.clickedAction, this.holdAction) = (shows, clickedAction, holdAction);
    }

    public enum Shows
    {
        Price,
        Amount,

        /// <summary>Amount, time, and a button to take one back.</summary>
        Queue,
    }

    public void UpdateContents(IReadOnlyList<MagicSlot?> slots)
    {
        // Set first, since GenerateElements reads it. Only the first call goes through Create;
        // later ones refresh the row directly.
        contents = slots;
        if (isCreated)
            GenerateElements();
        else
            Create();
        isCreated = true;
    }

    /// <summary>Moves the gauge without making the row anew.</summary>
    public void UpdateTimes(IReadOnlyList<MagicSlot?> slots)
    {
        contents = slots;
        // Only the last slot is redrawn, so the spell in the making must stand last. If the counts
        // differ, nothing is redrawn until UpdateContents runs.
        if (contentList.Count == slots.Count)
            contentList[^1].Initialize(slots[^1], labo, shows);
    }

    protected override void GenerateElements()
    {
        var template = SafeUIUtils.LoadTemplateWithAspectRatio(elementTemplatePath);
        // Trims from the end, so that the slots left keep their places: going from 5 to 3 removes
        // slot 4 and then slot 3.
        for (; contentList.Count > contents.Count; contentList.RemoveAt(contentList.Count - 1))
        {
            RemoveChild(contentList[^1].Element);
            Scene.Destroy(contentList[^1].SceneObject);
        }
        while (contentList.Count < contents.Count)
        {
            var slot = View.AddChild(ContentObject, template).GetComponent<MagicScrollItemComponent>()!;
            slot.SceneObject.Name = $"MagicScrollItem {contentList.Count}";
            // Handlers are attached only when a slot is made; doing it on each refresh would make
            // one click fire several times. In a queue the button takes the click, but the handler
            // still gets the slot's element.
            if (shows == Shows.Queue)
                slot.removeButton!.ClickEvent += _ => clickedAction!(slot.Element);
            else if (clickedAction != null)
                slot.Element.ClickEvent += clickedAction;
            if (holdAction != null)
                slot.Element.HoldEvent += holdAction;
            contentList.Add(slot);
            AddChild(slot.Element);
        }
        for (var i = 0; i < contents.Count; i++)
        {
            // Set on each pass, as a reused slot may get another spell. An empty place has the
            // SubIndex −1.
            var element = contentList[i].Element;
            (element.Index, element.SubIndex) = (i, contents[i] is { } slot ? (int)slot.SpellType.SpellLogicType : -1);
            contentList[i].Initialize(contents[i], labo, shows);
        }
    }
}

/// <summary>Shows one spell, an empty place, or from which level on a spell can be made.</summary>
public class MagicScrollItemComponent : Component
{
    /// <summary>
    /// The Set helpers skip widgets that are null, so a prefab needs only those it shows. A queue
    /// row does need removeButton, as MagicSubview attaches its handler there.
    /// </summary>
    public Label? nameLabel;
    public Label? countLabel;
    public Label? costLabel;
    public SpriteWidget? magicSprite;
    public SpriteWidget? frameSprite;
    public SpriteWidget? emptyMagicSprite;
    public Label? emptyBorderLabel;
    public VKUIButtonComponent? removeButton;
    public SceneObject? emptyContents;
    public SceneObject? emptyContents_Info;
    public SceneObject? fullContents;
    public ProgressBar? timeProgressBar;
    public Label? timeLabel;

    public VKUIElementComponentNGUI Element => SceneObject.GetComponent<VKUIElementComponentNGUI>()!;

    public void Initialize(MagicSlot? slot, MagicLaboratory labo, MagicSubview.Shows shows)
    {
        // Null is an empty place, and a spell that can't be made is locked. Both show
        // emptyContents, but only the locked one shows emptyContents_Info.
        var isLocked = slot != null && !labo.IsCreatable(slot.SpellType.SpellLogicType);
        var isFilled = slot != null && !isLocked;
        SetActive(fullContents, isFilled);
        SetActive(emptyContents, !isFilled);
        SetActive(emptyContents_Info, isLocked);
        if (isLocked)
        {
            SetSprite(emptyMagicSprite, UIUtils.ToFaceSpriteName(slot!.SpellType));
            // The level is shown one higher than the method returns it: 2 becomes Lv.3.
            SetText(emptyBorderLabel, $"Lv.{MagicLaboratory.GetUnlockLaboratoryLevel(slot.SpellType.FirstEvolutionType) + 1}");
        }
        if (isFilled)
            Show(slot!, shows);
    }

    private void Show(MagicSlot slot, MagicSubview.Shows shows)
    {
        var type = slot.SpellType;
        SetSprite(magicSprite, UIUtils.ToFaceSpriteName(type));
        SetSprite(frameSprite, UIUtils.ToSquareFrameName(type));
        SetText(nameLabel, UIUtils.ToStringExt(type.SpellLogicType));
        SetText(costLabel, UIUtils.ResourceTypeToFontType(type.CreateResourceType) + type.CreateCost);
        SetText(countLabel, "×" + slot.Amount);
        SetActive(countLabel?.SceneObject, shows != MagicSubview.Shows.Price);
        SetActive(removeButton?.SceneObject, shows == MagicSubview.Shows.Queue);
        UIUtils.UpdateEvolutionLevelSprites(SceneObject, type.Level);
        SetActive(timeProgressBar?.SceneObject, slot.Time != null);
        // Without a time, or without a bar in the prefab, timeLabel is left as it is too.
        if (slot.Time is not var (remaining, total) || !timeProgressBar.Exists())
            return;
        // The bar shows the part that is done: 15 minutes left of 60 give 0.75. Total must be more
        // than zero.
        timeProgressBar.Value = (float)(1 - remaining / total);
        SetText(timeLabel, UIUtils.RemainingTime(remaining, TimeLabelStyle.Standard, true, false));
    }

    private static void SetActive(SceneObject? it, bool isActive)
    {
        // Compares first, so that an object already in the right state isn't switched again.
        if (it.Exists() && it.ActiveSelf != isActive)
            it.SetActive(isActive);
    }

    private static void SetText(Label? label, string text)
    {
        if (label.Exists())
            label.Text = text;
    }

    private static void SetSprite(SpriteWidget? sprite, string name)
    {
        if (sprite.Exists())
            sprite.SpriteName = name;
    }
}
