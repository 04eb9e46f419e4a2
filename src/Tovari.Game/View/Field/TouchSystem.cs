namespace Tovari;

public enum TouchPriority
{
    GameField = 2,
}

/// <summary>Tells the field of touches. The session drives it.</summary>
public static partial class TouchSystem
{
    public const int MAX_TOUCH_COUNT = 7;

    public static FieldComponent? FieldComponent { get; set; }

    public static void VariableUpdate()
    {
    }

    public static void VariableLateUpdate()
    {
    }

    public static void WipeAllObservers(TouchPriority priority)
    {
    }

    public static void PauseTouchSystem(bool isPaused)
    {
    }
}
