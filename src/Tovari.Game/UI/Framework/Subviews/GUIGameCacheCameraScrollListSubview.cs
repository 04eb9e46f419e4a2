using Tovari.Engine;

namespace Tovari;

/// <summary>A list whose items can be found by id if they have a <see cref="GameCacheScrollItemComponent"/>.</summary>
public abstract class GUIGameCacheCameraScrollListSubview(
    GUIWindowedView view, GUICameraScrollSubview.ScrollType type, bool isReverse, string templatePath)
    : GUICameraScrollListSubview(view, type, isReverse, templatePath)
{
    private bool IsWindowActive => View.RootObject is { } root && root.Exists() && root.ActiveInHierarchy;

    /// <summary>
    /// Runs a callback that changes items. If the list's window is hidden, the callback isn't run, but the list is created again when the player
    /// returns.
    /// </summary>
    public void UpdateElements(Action callback)
    {
        if (IsWindowActive)
            callback();
        else
            NeedRefresh();
    }

    public void RemoveById(long id) => UpdateElements(() => RemoveChild(FindIndex(id)));

    public int FindIndex(long id)
    {
        for (var i = 0; i < ObjectList.Count; i++)
        {
            if (ObjectList[i].GetComponent<GameCacheScrollItemComponent>()?.IsEqualsElement(id) == true)
                return i;
        }
        return -1;
    }

    public T? FindScrollItemComponent<T>(long id) where T : Component
        => FindIndex(id) is >= 0 and var index ? ObjectList[index].GetComponent<T>() : null;
}
