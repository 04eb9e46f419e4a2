using Tovari.Engine;

namespace Tovari;

/// <summary>What the tutorial puts over the screens.</summary>
public static partial class TutorialScenes
{
    // What its templates add to the area of a camp's ability.
    public const string TUTORIAL_HQ_EFFECT_FAN_HIGHLIGHT = "fan_outline_effect";

    public static readonly string[] TUTORIAL_HQ_EFFECT_RECT_HIGHLIGHT =
        ["straight_outline_top_effect", "straight_outline_under_effect", "straight_outline_left_effect", "straight_outline_right_effect"];

    // The button that skips the tutorial works even while all others are locked.
    public static VKUIElementComponentNGUI? skipElement;
    public static BoxCollider? skipCollider;

    private static SceneObject? indicator;
    private static Action? onStoppedSummoning;

    /// <summary>Whether a widget belongs to the pointer that the tutorial shows now.</summary>
    public static bool IsWidgetTutorial(Widget widget) => indicator.Exists() && widget.Transform.IsChildOf(indicator.Transform);

    public static void SetIndicator(SceneObject? it) => indicator = it;

    public static void DestroyIndicator()
    {
        Scene.Destroy(indicator);
        indicator = null;
    }

    /// <summary>The pointer is in the way while the player drags something.</summary>
    public static void ShowEffects(bool isShown)
    {
        if (indicator.Exists())
            indicator.SetActive(isShown);
    }

    /// <summary>A finger that sent units has left the field. Steps that wait for it hear of it once.</summary>
    public static void OnStoppedSummoning()
    {
        var waiting = onStoppedSummoning;
        onStoppedSummoning = null;
        waiting?.Invoke();
    }

    /// <summary>Asks whether the player wants to leave the tutorial.</summary>
    public static void ShowSkipPopup() => throw new NotImplementedException();
}
