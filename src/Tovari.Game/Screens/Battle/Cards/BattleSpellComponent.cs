/*
 * Lets the player cast a spell by dragging it from the bar onto the field. Drag events select the
 * element through the bar, and releasing it either casts the spell, shows a hint or does nothing,
 * then deselects. The flag isDragged links the two steps. Changes to the spell's stock arrive
 * through its observer, which updates the number and dims the element at zero.
 */
using Tovari.Engine;

namespace Tovari;

public class BattleSpellComponent : BattleElementComponent
{
    [TemplateField] private SquareCardComponent squareCardComponent;

    private Spell? spell;
    private VKUIElementComponentNGUI? dragElement;
    private bool isDragged;

    public override void Initialize(IBattleElement elem, BattlePlayer battlePlayer, BattleElementDescriptionComponent? descriptionComponent)
    {
        Element = elem;
        spell = (Spell)elem;
        squareCardComponent.SetSpell(spell.SpellType, spell.Num.ToString(), "");
        spell.OnChangedNumObserver += OnChangedNum;
        dragElement = SceneObject.GetComponent<VKUIElementComponentNGUI>();
        if (dragElement == null)
            return;
        dragElement.DragEvent += OnDragged;
        dragElement.MouseUpEvent += OnDropped;
    }

    public override void OnAssault()
    {
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        // Null if the element is destroyed before Initialize ran.
        if (spell != null)
            spell.OnChangedNumObserver -= OnChangedNum;
        if (dragElement == null)
            return;
        dragElement.DragEvent -= OnDragged;
        dragElement.MouseUpEvent -= OnDropped;
    }

    private void OnDragged(VKUIElementComponent element)
    {
        // Checked again on each drag event, as the stock can change while the element exists.
        // Repeated calls to Select don't restart the selection, because the subview ignores an
        // element that is already selected.
        isDragged = spell!.IsEnabledBattle;
        if (isDragged)
            Select();
    }

    /// <summary>Casts the spell if it was dropped on the field, and deselects it. Before the assault, shows a hint instead of casting it.</summary>
    private void OnDropped(VKUIElementComponent element)
    {
        // A release without a drag, such as a plain tap, keeps the selection made by the click.
        if (!isDragged)
            return;
        isDragged = false;
        var pixel = InterfaceTouch.Current.Position;
        var isOnField = !GestureRecognizer.IsZooming && DeploymentTouch.IsAbove(SceneObject.GetComponentInChildren<Widget>(), pixel) && World.Module<InterfaceTouchDispatcher>().Find(pixel) == null;
        if (isOnField && GameEnvironment.GetFieldComponent() is { } view)
        {
            // CreateMagic receives the field and the point but not the spell. The element is still
            // selected during the call, since Off comes last.
            if (GameEnvironment.GetGameLogicComponent()!.IsBattleMode)
                view.SceneObject.GetComponent<MagicBuilder>()!.CreateMagic(view.Field, TouchSystem.ScreenToFixedPoint(pixel));
            else
                new NotificationLabelUIAction("魔法は、総突撃のあとに使えます。", UIUtils.WARNING_COLOR).Perform(SceneObject);
        }
        Off();
    }

    private void OnChangedNum()
    {
        if (squareCardComponent.Label is { } label)
            label.Text = spell!.Num.ToString();
        if (spell!.Num > 0)
            return;
        squareCardComponent.SetUIWidgetTweenColor(DISABLED_COLOR, false);
        Off();
    }
}
