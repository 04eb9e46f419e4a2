using Tovari.Engine;

namespace Tovari;

/// <summary>A list of records that a server's cache holds. Each item can be asked whether it shows a record.</summary>
public abstract class GUIGameCacheCameraScrollListSubview(
    GUIWindowedView view, GUICameraScrollSubview.ScrollType type, bool isReverse, string templatePath)
    : GUICameraScrollListSubview(view, type, isReverse, templatePath)
{
    private bool IsWindowActive => View.RootObject is { } root && root.Exists() && root.ActiveInHierarchy;

    /// <summary>Under another window nothing is changed: the list is made anew when its window comes back.</summary>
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
