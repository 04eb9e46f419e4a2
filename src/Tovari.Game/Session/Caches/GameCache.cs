namespace Tovari;

/// <summary>
/// A copy of a list on the server. Notifications keep it up to date until it is cleared. Some lists have a badge that shows the number of new
/// entries.
/// </summary>
public abstract class GameCache<T> where T : class
{
    private readonly List<(Type Type, Action<object> Handler)> notificationHandlers = [];

    /// <summary>The latest request for the list. Answers to earlier ones are ignored.</summary>
    private IFuture? request;

    /// <summary>
    /// Handlers of notifications that arrived while the list was loading. They run afterwards, because the list may not contain these changes.
    /// </summary>
    private readonly List<Action> earlyNotifications = [];
    private bool isLoading;

    /// <summary>Raised when the list has been received.</summary>
    public event Action CreatedObservers = static () => { };

    /// <summary>Raised for new posts (see <see cref="PostCache{T}"/>), but not for new friends and battles.</summary>
    public event Action<T> AddObservers = static _ => { };

    public event Action<T> RemoveObservers = static _ => { };

    public List<T> Elements { get; } = [];

    public DateTime LastReadDate { get; private set; }

    /// <summary>Whether <see cref="Create"/> was called since the last <see cref="Clear"/>.</summary>
    public bool IsCreated { get; private set; }

    /// <summary>Whether the list has been received.</summary>
    public bool IsLoaded { get; private set; }

    protected static GameLogicComponent Session => GameLogicComponent.Instance!;

    protected abstract ReadDateType ReadDateType { get; }

    protected virtual long ReadDateTargetId => GetLastReadDateCommand.DEFAULT_TARGET_ID;

    /// <summary>The badge that shows the number of new entries; null for none.</summary>
    protected virtual NotifyCountType? BatchType => null;

    public void Create()
    {
        if (IsCreated)
            return;
        IsCreated = true;
        Session.WhenAnsweredWithoutBlocking(Session.ExecutePlayerService(new GetLastReadDateCommand(ReadDateType, ReadDateTargetId)), UpdateLastReadTime);
        Subscribe();
        Load();
    }

    public void Clear()
    {
        if (!IsCreated)
            return;
        Elements.Clear();
        if (GameLogicComponent.Instance is { } session)
            notificationHandlers.ForEach(receiver => session.UnregisterNotificationReceiver(receiver.Type, receiver.Handler));
        notificationHandlers.Clear();
        earlyNotifications.Clear();
        (request, isLoading) = (null, false);
        IsCreated = IsLoaded = false;
    }

    public void Refresh()
    {
        Clear();
        Create();
    }

    /// <summary>
    /// Stores that the player has now read the list. Does nothing after the end of the session, because windows that close then still call it.
    /// </summary>
    public void UpdateLastReadTime(Action? callback)
    {
        if (!IsCreated)
            return;
        if (!Session.UseNetwork())
        {
            UpdateLastReadTime(TimeService.UtcNow.Ticks);
            callback?.Invoke();
            return;
        }
        Session.WhenAnsweredWithoutBlocking(Session.ExecutePlayerService(new UpdateLastReadDateCommand(ReadDateType, ReadDateTargetId)), ticks =>
        {
            UpdateLastReadTime(ticks);
            callback?.Invoke();
        });
    }

    public void UpdateNotifyCount()
    {
        if (BatchType is { } type && Session.UseNetwork())
            BatchCountManager.Instance.UpdateBatchCounts(type, GetNotifyCount());
    }

    /// <summary>Registers the handlers for notifications from the server.</summary>
    protected abstract void Subscribe();

    /// <summary>Starts to load <see cref="Elements"/>.</summary>
    protected abstract void Load();

    protected virtual int GetNotifyCount() => 0;

    protected virtual void OnLoaded()
    {
    }

    protected void Subscribe<NOTICE>(Action<NOTICE> handler)
    {
        Action<object> receiver = notice =>
        {
            if (isLoading)
                earlyNotifications.Add(() => handler((NOTICE)notice));
            else
                handler((NOTICE)notice);
        };
        notificationHandlers.Add((typeof(NOTICE), receiver));
        Session.RegisterNotificationReceiver(typeof(NOTICE), receiver);
    }

    protected void Load<ANSWER>(IFunctionFuture<ANSWER>? answer, Func<ANSWER, IEnumerable<T>?> getList)
    {
        (request, isLoading) = (answer, answer != null);
        Session.AddFutureObservers(answer, () =>
        {
            if (request != answer)
                return;
            isLoading = false;
            if (answer!.Exception is { } error)
            {
                LogService.LogWarning("future.Exception: " + error.Message);
            }
            else
            {
                Elements.Clear();
                Elements.AddRange(getList(ServiceCalls.GetResult(answer)) ?? []);
                IsLoaded = true;
                OnLoaded();
                CreatedObservers();
                UpdateNotifyCount();
            }
            HandleEarlyNotifications();
        });
    }

    private void HandleEarlyNotifications()
    {
        var notices = earlyNotifications.ToArray();
        earlyNotifications.Clear();
        foreach (var handle in notices)
            handle();
    }

    /// <summary>Returns false if the list already contains the element.</summary>
    protected bool TryAdd(T element, Predicate<T> isSame)
    {
        if (Elements.Exists(isSame))
            return false;
        Elements.Add(element);
        return true;
    }

    /// <summary>Raises the event for a new element. Separate from <see cref="TryAdd"/>, so that the caller can sort the list first.</summary>
    protected void RaiseAdded(T element) => AddObservers(element);

    protected bool TryRemove(T? element)
    {
        if (element == null || !Elements.Remove(element))
            return false;
        RemoveObservers(element);
        return true;
    }

    private void UpdateLastReadTime(long ticks)
    {
        LastReadDate = new DateTime(ticks);
        UpdateNotifyCount();
    }
}
