using System.Numerics;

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

    /// <summary>A touch within the limit ends it.</summary>
    public static bool DisableTouchLimit { get; set; }

    /// <summary>Lets only touches near a point through, until the player has touched it.</summary>
    public static void LimitTouchTo(Vector3 pos, bool enableSwipe, Vector3 initialExtent, Action onDone) => throw new NotImplementedException();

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
