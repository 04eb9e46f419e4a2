using System.Numerics;

namespace Tovari;

/// <summary>Gives the field the touches that no screen has taken.</summary>
public static partial class TouchSystem
{
    /// <summary>A touch within the limit ends it.</summary>
    public static bool DisableTouchLimit { get; set; }

    /// <summary>Lets only touches near a point through, until the player has touched it.</summary>
    public static void LimitTouchTo(Vector3 pos, bool enableSwipe, Vector3 initialExtent, Action onDone) => throw new NotImplementedException();
}
