using Tovari.Engine;

namespace Tovari;

/// <summary>
/// Hides and pauses the field until the instance is disposed. An inverse instance cancels one other instance until the inverse one is disposed. The
/// finalizer releases instances that weren't disposed.
/// </summary>
public sealed class BackgroundMode : IDisposable
{
    private readonly World world = World.Current;
    private readonly bool inverse;
    private bool disposed;

    public BackgroundMode(bool inverse = false)
    {
        this.inverse = inverse;
        ChangeBackgroundCount(!inverse);
    }

    /// <summary>Disposes the instance on the world's thread: finalizers run on their own thread, which must not change the field.</summary>
    ~BackgroundMode() => world.Post(Dispose);

    /// <summary>Whether the player can't see the field, because a <see cref="BackgroundMode"/> hides it or a window is open.</summary>
    public static bool IsEnabled => World.Current.State<Counter>().Value > 0 || !GUIStackableView.IsWindowStackEmpty;

    public static void IncrementBackgroundCount()
    {
        if (++World.Current.State<Counter>().Value >= 1)
            GameEnvironment.SetFieldVisibility = false;
    }

    public static void DecrementBackgroundCount()
    {
        var counter = World.Current.State<Counter>();
        counter.Value = Math.Max(counter.Value - 1, 0);
        if (counter.Value == 0)
            GameEnvironment.SetFieldVisibility = true;
    }

    public void Dispose()
    {
        if (disposed)
            return;
        disposed = true;
        GC.SuppressFinalize(this);
        ChangeBackgroundCount(inverse);
    }

    private static void ChangeBackgroundCount(bool isIncrement)
    {
        if (isIncrement)
            IncrementBackgroundCount();
        else
            DecrementBackgroundCount();
    }

    private class Counter
    {
        public int Value { get; set; }
    }
}
