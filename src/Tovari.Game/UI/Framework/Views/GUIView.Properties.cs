using Tovari.Engine;

namespace Tovari;

/// <summary>Applies each <see cref="GUIInfo"/> to the objects with its name.</summary>
public abstract partial class GUIView
{
    /// <param name="ignoreEnableProperty">Whether to leave elements enabled or disabled as they are.</param>
    public virtual void UpdateProperties(IEnumerable<GUIInfo> records, bool ignoreEnableProperty = false)
    {
        RefreshCaches();
        SafeCallMethod(() => SetProperties<VKUIElementComponent>(
            null,
            static (element, info) => element.Index = info.Index ?? element.Index,
            GetInformationDictionary(records),
            considerSubClasses: true));
    }

    public void UpdateProperty(GUIInfo record, bool ignoreEnableProperty = false) => UpdateProperties([record], ignoreEnableProperty);

    /// <summary>Overrides remove all event handlers from the elements with this name.</summary>
    public virtual void ClearEvents(string name)
    {
    }

    /// <summary>Groups records by name. Each group can also be found by its name with an underscore at the end.</summary>
    protected Dictionary<string, List<GUIInfo>> GetInformationDictionary(IEnumerable<GUIInfo> records)
    {
        var byName = new Dictionary<string, List<GUIInfo>>();
        foreach (var record in records)
        {
            if (record.Name == null)
                throw new InvalidOperationException("GUIInfo の一部にNameが設定されていないものがある:" + GetType().FullName);
            if (byName.TryGetValue(record.Name, out var group) || byName.TryGetValue(record.Name + "_", out group))
                group.Add(record);
            else
                byName[record.Name] = byName[record.Name + "_"] = [record];
        }
        return byName;
    }

    /// <summary>
    /// Calls an action for each component of the given type and each record with the name of its object: <paramref name="cAction"/> for a
    /// <see cref="GUIControllerInfo"/>, <paramref name="vAction"/> for a <see cref="GUIViewInfo"/>.
    /// </summary>
    protected void SetProperties<T>(
        Action<T, GUIControllerInfo>? cAction,
        Action<T, GUIViewInfo>? vAction,
        Dictionary<string, List<GUIInfo>> dictionary,
        bool considerSubClasses) where T : Component
    {
        ForEachComponentWithInfo<T>(dictionary, static component => component.SceneObject.Name, (component, record) =>
        {
            if (!considerSubClasses && component.GetType() != typeof(T))
                return;
            if (record is GUIControllerInfo controller)
                cAction?.Invoke(component, controller);
            else if (record is GUIViewInfo view)
                vAction?.Invoke(component, view);
        });
    }

    /// <summary>
    /// Calls the action for each component of type <typeparamref name="T"/> and each record with the name that <paramref name="getName"/> returns for
    /// the component.
    /// </summary>
    private protected void ForEachComponentWithInfo<T>(Dictionary<string, List<GUIInfo>> dictionary, Func<T, string> getName, Action<T, GUIInfo> action)
        where T : Component
    {
        var hasDestroyed = false;
        // Components that an action adds to the view aren't included.
        for (int i = 0, count = ComponentsCache.Count; i < count && i < ComponentsCache.Count; i++)
        {
            var component = ComponentsCache[i];
            hasDestroyed |= !component.Exists();
            if (component is not T match || !component.Exists() || !dictionary.TryGetValue(getName(match), out var records))
                continue;
            foreach (var record in records)
                action(match, record);
        }
        if (hasDestroyed)
            ComponentsCache.RemoveAll(static component => !component.Exists());
    }
}
