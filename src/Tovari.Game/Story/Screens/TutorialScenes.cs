using Tovari.Engine;

namespace Tovari;

/// <summary>What the tutorial puts over the screens.</summary>
public static partial class TutorialScenes
{
    /// <summary>Whether a widget belongs to a pointer that the tutorial shows now. There are no pointers yet.</summary>
    public static bool IsWidgetTutorial(Widget widget) => false;
}
