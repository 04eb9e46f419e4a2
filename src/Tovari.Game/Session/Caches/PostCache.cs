namespace Tovari;

/// <summary>A list of messages, news or other posts, oldest first.</summary>
public abstract class PostCache<T> : GameCache<T> where T : class
{
    protected abstract DateTime GetDate(T post);

    protected override void OnLoaded() => Sort();

    protected override int GetNotifyCount() => Elements.Count(post => GetDate(post) > LastReadDate);

    /// <summary>Adds a post from a notification, unless the list already contains it.</summary>
    protected void Add(T post, Predicate<T> isSame)
    {
        if (!TryAdd(post, isSame))
            return;
        Sort();
        RaiseAdded(post);
        UpdateNotifyCount();
    }

    protected void Sort() => Elements.Sort((a, b) => GetDate(a).CompareTo(GetDate(b)));
}
