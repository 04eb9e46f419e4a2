using Tovari.Engine;

namespace Tovari;

/// <summary>Locks the interface, and restores its previous state later.</summary>
public static partial class GUIViewUtils
{
    /// <summary>Whether each component was enabled before it was locked. A second lock must not overwrite this with false.</summary>
    private static Dictionary<Component, bool> StatesBeforeLock => World.Current.State<LockState>().StatesBeforeLock;

    /// <summary>Locks buttons and lists in the object and its children, and hides their badges.</summary>
    public static void SetDisabledMode(SceneObject target)
    {
        foreach (var component in GetLockableComponents(target).ToArray())
        {
            StatesBeforeLock.TryAdd(component, IsEnabled(component));
            SetEnabled(component, false);
        }
    }

    /// <param name="childrenOfView">Whether to lock only the objects of open views, instead of the whole interface.</param>
    public static void SetDisabledModeAll(bool childrenOfView)
    {
        if (childrenOfView)
        {
            foreach (var view in GUIView.GetCreatedViewsArray())
            {
                if (view.RootObject.Exists())
                    SetDisabledMode(view.RootObject);
            }
        }
        else if (GameEnvironment.GetUITarget() is { } target)
        {
            SetDisabledMode(target);
        }
        if (GameEnvironment.GetCameraScrollUITarget() is { } lists)
            SetDisabledMode(lists);
    }

    /// <summary>Unlocks everything.</summary>
    public static void ClearDisabledModeAll()
    {
        foreach (var (component, wasEnabled) in StatesBeforeLock)
        {
            if (component.Exists())
                SetEnabled(component, wasEnabled);
        }
        StatesBeforeLock.Clear();
    }

    /// <summary>Unlocks only the object and its children.</summary>
    public static void ClearDisabledMode(SceneObject parent)
    {
        foreach (var component in GetLockableComponents(parent).ToArray())
        {
            if (StatesBeforeLock.TryGetValue(component, out var wasEnabled))
                SetEnabled(component, wasEnabled);
        }
    }

    /// <summary>
    /// Returns everything that the player can touch except the button that skips the tutorial. Also returns the badges, which a lock hides.
    /// </summary>
    private static IEnumerable<Component> GetLockableComponents(SceneObject target)
        => target.GetComponentsInChildren<Component>(includeInactive: true).Where(static component
            => component is BatchCountComponent or Scrollable
                || component is VKUIElementComponentNGUI && component != TutorialScenes.skipElement
                || component is BoxCollider && component != TutorialScenes.skipCollider);

    private static bool IsEnabled(Component component) => component switch
    {
        BatchCountComponent => component.SceneObject.ActiveSelf,
        VKUIElementComponentNGUI element => element.IsEnabled,
        _ => component.Enabled,
    };

    private static void SetEnabled(Component component, bool isEnabled)
    {
        switch (component)
        {
            case BatchCountComponent:
                component.SceneObject.SetActive(isEnabled);
                break;
            case VKUIElementComponentNGUI element:
                element.IsEnabled = isEnabled;
                break;
            default:
                component.Enabled = isEnabled;
                break;
        }
    }

    private class LockState
    {
        public Dictionary<Component, bool> StatesBeforeLock { get; } = [];
    }
}
