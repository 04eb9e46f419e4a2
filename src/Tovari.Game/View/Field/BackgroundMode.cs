using Tovari.Engine;

namespace Tovari;

/// <summary>
/// While one of these is held, the field is hidden and rests. An inverse one takes another's effect back for as long as it
/// lives. One that is forgotten is released when it is collected.
/// </summary>
public sealed class BackgroundMode : IDisposable
{
    private readonly World world = World.Current;
    private readonly bool inverse;
    private bool disposed;

    public BackgroundMode(bool inverse = false)
    {
        this.inverse = inverse;
        Count(!inverse);
    }

    /// <summary>Collected on a thread of its own, but only the world's may show the field.</summary>
    ~BackgroundMode() => world.Post(Dispose);

    /// <summary>Also while a window is open; the field can be seen then.</summary>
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
        Count(inverse);
    }

    private static void Count(bool up)
    {
        if (up)
            IncrementBackgroundCount();
        else
            DecrementBackgroundCount();
    }

    private class Counter
    {
        public int Value { get; set; }
    }
}
