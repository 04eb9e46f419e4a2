/*
 * Holds the selection state and look that cards and spells in the bar share. Select only raises
 * OnSelected with the element's index and turns on its arrow. BattleElementsSubview handles that
 * event: it checks whether the choice is allowed, calls Off on the previous element and then On on
 * the new one. On and Off change Selected and the highlight together, and SelectedElement finds
 * the current choice by searching the interface for that flag.
 */
using System.Numerics;
using Tovari.Engine;

namespace Tovari;

/// <summary>An element of the card bar: a card or a spell. A tap on the field can use the selected element.</summary>
public abstract class BattleElementComponent : Component
{
    protected static readonly Color DISABLED_COLOR = new(0.3f, 0.3f, 0.3f);

    [TemplateField] private SceneObject? checkMarkObj;
    [TemplateField] private float selectedScale = 1;
    [TemplateField] private float selectedScaleDuration = 0.2f;
    [TemplateField] private Widget? selectedHighlightWidget;
    [TemplateField] private Color unSelectedColor = Color.Neutral;
    [TemplateField] private Color selectedColor = Color.Neutral;

    /// <summary>Raised to select the element. The argument is its index in the bar.</summary>
    public event Action<int>? OnSelected;

    /// <summary>The selected card or spell; null for none.</summary>
    public static IBattleElement? SelectedElement => GameEnvironment.GetUITarget()?
        .GetComponentsInChildren<BattleElementComponent>().Find(static element => element.Selected)?.Element;

    public IBattleElement? Element { get; protected set; }

    public bool UseArrow { get; set; }

    public bool Selected { get; set; }

    public float SelectedScale => selectedScale;

    /// <summary>
    /// The list position that BattleElementsSubview assigned when it generated the element, or -1
    /// without a drag panel component.
    /// </summary>
    public int Index => SceneObject.GetComponent<VKUIDragPanelContentComponent>()?.Index ?? -1;

    public abstract void Initialize(IBattleElement elem, BattlePlayer battlePlayer, BattleElementDescriptionComponent? descriptionComponent);

    public abstract void OnAssault();

    public void Select()
    {
        OnSelected?.Invoke(Index);
        SetSelectedArrow(true);
    }

    /// <summary>
    /// Doesn't deselect the previous element; the subview's OnSelected handler does that first.
    /// </summary>
    public virtual void On(bool playSound) => SetSelected(true, selectedColor, selectedScale);

    public void Off()
    {
        SetSelected(false, unSelectedColor, 1);
        SetSelectedArrow(false);
    }

    public virtual void SetSelectedArrow(bool isActive)
    {
    }

    protected override void OnCreate()
    {
        checkMarkObj ??= SceneObject.FindInChildren("CheckMark", includeInactive: true);
        checkMarkObj?.SetActive(false);
    }

    protected override void OnDestroy() => OnSelected = null;

    private void SetSelected(bool isSelected, Color color, float scale)
    {
        Selected = isSelected;
        checkMarkObj?.SetActive(isSelected);
        if (selectedHighlightWidget.Exists())
            selectedHighlightWidget.Color = color;
        // A configured scale of 1 turns the tween off both ways. With 1.2, On grows the element to
        // 1.2 and Off, which passes 1, shrinks it back.
        if (selectedScale != 1)
            TweenScale.Begin(SceneObject, selectedScaleDuration, new Vector3(scale, scale, 1));
    }
}
