/*
 * Passes touches from TouchSystem on to observers kept per touch number. StartInternal registers
 * one begin and one end action for each number at the GameField priority, so observers of higher
 * priority can claim a touch first. Each action goes through Forward, which drops it while
 * CanTouch is false, and OnDestroy removes the same actions again.
 */
using Tovari.Engine;

namespace Tovari;

/// <summary>Forwards touches on the field to the handlers that summon units and cast spells.</summary>
public class TouchGameFieldManager : UniqueMonoBehaviour
{
    /// <summary>
    /// Fills the arrays so that Forward never has to check for null.
    /// </summary>
    private static readonly Action<TouchWrapper> DoNothing = static _ => { };

    /// <summary>
    /// Kept because removal needs the same delegates that were registered.
    /// </summary>
    private readonly Action<TouchWrapper>[] beginActions = new Action<TouchWrapper>[TouchSystem.MAX_TOUCH_COUNT];
    private readonly Action<TouchWrapper>[] endActions = new Action<TouchWrapper>[TouchSystem.MAX_TOUCH_COUNT];

    [TemplateField] private FieldComponent fieldComponent;

    /// <summary>Whether touches are forwarded.</summary>
    public bool CanTouch { get; set; } = true;

    public Field Field => fieldComponent.Field;

    private Action<TouchWrapper>[] BeginTouchObservers { get; } = [.. Enumerable.Repeat(DoNothing, TouchSystem.MAX_TOUCH_COUNT)];

    private Action<TouchWrapper>[] EndTouchObservers { get; } = [.. Enumerable.Repeat(DoNothing, TouchSystem.MAX_TOUCH_COUNT)];

    public void AddBeginTouchObservers(Action<TouchWrapper> action, int touchId) => BeginTouchObservers[touchId] += action;

    public void AddEndTouchObservers(Action<TouchWrapper> action, int touchId) => EndTouchObservers[touchId] += action;

    /// <summary>
    /// Subtraction binds before ??, and gives null when no delegate is left. An action that isn't
    /// there changes nothing.
    /// </summary>
    public void RemoveBeginTouchObservers(Action<TouchWrapper> action, int touchId)
        => BeginTouchObservers[touchId] = BeginTouchObservers[touchId] - action ?? DoNothing;

    public void RemoveEndTouchObservers(Action<TouchWrapper> action, int touchId)
        => EndTouchObservers[touchId] = EndTouchObservers[touchId] - action ?? DoNothing;

    protected override void StartInternal()
    {
        for (var i = 0; i < TouchSystem.MAX_TOUCH_COUNT; i++)
        {
            // The loop variable is shared by all lambdas and would be MAX_TOUCH_COUNT when they
            // run, outside the arrays.
            var id = i;
            // Reads the array at the time of the touch, so observers added later are called, too.
            beginActions[id] = touch => Forward(BeginTouchObservers[id], touch);
            endActions[id] = touch => Forward(EndTouchObservers[id], touch);
            TouchSystem.AddBeginTouchObserver(TouchPriority.GameField, beginActions[id], id);
            TouchSystem.AddEndTouchObserver(TouchPriority.GameField, endActions[id], id);
        }
    }

    protected override void OnDestroy()
    {
        for (var id = 0; id < TouchSystem.MAX_TOUCH_COUNT; id++)
        {
            TouchSystem.RemoveBeginTouchObserver(beginActions[id], id);
            TouchSystem.RemoveEndTouchObserver(endActions[id], id);
        }
    }

    private void Forward(Action<TouchWrapper> observers, TouchWrapper touch)
    {
        // Applies to ends as well: if CanTouch turns false during a touch, observers get its
        // beginning but not its end.
        if (CanTouch)
            observers(touch);
    }
}
