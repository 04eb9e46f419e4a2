using Tovari.Engine;

namespace Tovari;

/// <summary>Finds, counts and closes the open views by their class.</summary>
public abstract partial class GUIView
{
    /// <summary>All created views except hover views, the newest last. <see cref="DestroyOrConfirm"/> removes a view immediately.</summary>
    public static IReadOnlyCollection<GUIView> CreatedViews => Registry.CreatedViews;

    /// <summary>All views that are reused, whether they are open or not.</summary>
    public static IReadOnlyCollection<GUIView> PooledViews => Registry.PooledViews;

    /// <summary>The view that is being created and isn't in <see cref="CreatedViews"/> yet.</summary>
    public static GUIView? CreatingView
    {
        get => Registry.ViewBeingCreated;
        protected set => Registry.ViewBeingCreated = value;
    }

    private protected static ViewRegistry Registry => World.Current.State<ViewRegistry>();

    public static GUIView[] GetCreatedViewsArray() => [.. Registry.CreatedViews];

    public static void CloseAll(bool destroyImmediate) => CloseByPredicate(static _ => true, destroyImmediate);

    public static void CloseByPredicate(Func<GUIView, bool> predicate, bool destroyImmediate)
    {
        foreach (var view in GetCreatedViewsArray())
        {
            // An error in one view must not prevent the others from closing.
            if (view is not GUIHoverView && predicate(view))
                Guard.Run(view, closing => closing.DestroyOrConfirm(destroyImmediate));
        }
    }

    /// <summary>Closes views of exactly this class.</summary>
    public static void CloseByType(Type type, bool destroyImmediate)
    {
        foreach (var view in GetCreatedViewsArray())
        {
            if (view.GetType() == type && view.IsCreated)
                view.DestroyOrConfirm(destroyImmediate);
        }
    }

    /// <summary>Closes views of this class and of classes derived from it.</summary>
    public static void CloseByType<T>(bool destroyImmediate)
    {
        foreach (var view in GetCreatedViewsArray())
        {
            if (view is T && view.IsCreated)
                view.DestroyOrConfirm(destroyImmediate);
        }
    }

    /// <summary>Returns how many visible views of this type are in <see cref="CreatedViews"/>.</summary>
    /// <param name="func">An additional condition; null for none.</param>
    public static int GetCountByType<T>(Func<T, bool>? func = null)
        => Registry.CreatedViews.Count(view => view is T match && (func == null || func(match)) && view is { IsCreated: true, Visible: true });

    protected static bool ExistsByType(Type type) => Registry.CreatedViews.Exists(view => view.GetType() == type);

    protected static bool ExistsByType<T>() => Registry.CreatedViews.Exists(static view => view is T);

    /// <summary>Calls an action for each view of this type. The action must not open or close views.</summary>
    protected static void ForeachView<T>(Action<T> action)
    {
        foreach (var view in Registry.CreatedViews)
        {
            if (view is T match && view.RootObject.Exists())
                action(match);
        }
    }

    protected static T? FirstordefaultView<T>(Func<T, bool> func) where T : class
        => Registry.CreatedViews.OfType<T>().FirstOrDefault(func);

    internal static void RegisterPooledView(GUIView view) => Registry.AddPooled(view);

    /// <summary>Removes views whose objects were destroyed without closing the view, for example with the scene.</summary>
    private static void RemoveLostViews()
    {
        foreach (var view in Registry.CreatedViews)
        {
            if (view.IsCreated && !view.RootObject.Exists())
                LogService.LogWarning("GUIView.Close()を使わずにビューが破棄された: " + view.Name);
        }
        Registry.CreatedViews.RemoveAll(static view => !view.IsCreated || !view.RootObject.Exists());
        Registry.ClosingViews.RemoveAll(static view => !view.RootObject.Exists());
    }

    private protected class ViewRegistry
    {
        public List<GUIView> CreatedViews { get; } = [];

        public List<GUIView> PooledViews { get; } = [];

        /// <summary>Views that are still visible because their closing animation is playing.</summary>
        public List<GUIView> ClosingViews { get; } = [];

        public GUIView? ViewBeingCreated { get; set; }

        public void AddCreated(GUIView view) => AddOnce(CreatedViews, view);

        public void AddPooled(GUIView view) => AddOnce(PooledViews, view);

        public void AddClosing(GUIView view) => AddOnce(ClosingViews, view);

        private static void AddOnce(List<GUIView> list, GUIView view)
        {
            if (!list.Contains(view))
                list.Add(view);
        }
    }
}
