using System.Diagnostics;

namespace Tovari;

/// <summary>Measures how often and how long named pieces of code run. Several threads can add measurements at the same time.</summary>
public class TimeProfiler
{
    public static readonly TimeProfiler Main = new();

    private readonly Dictionary<string, Statistics> dictionary = [];

    /// <summary>The measurements, largest total time first.</summary>
    public IEnumerable<Statistics> StatisticsList
    {
        get
        {
            lock (dictionary)
                return dictionary.Values.OrderByDescending(s => s.Total).ToArray();
        }
    }

    /// <param name="min">In seconds, like <paramref name="time"/>. Shorter times are ignored, unless the name has been registered before.</param>
    public void Register(string name, double time, double min = 0)
    {
        lock (dictionary)
        {
            if (!dictionary.TryGetValue(name, out var statistics))
            {
                if (time < min)
                    return;
                dictionary[name] = statistics = new Statistics(name);
            }
            statistics.Add(time);
        }
    }

    public void Profile(string name, Action action, double min = 0) => Register(name, Watch.Run(action), min);

    /// <summary>Measures until the result is disposed.</summary>
    public Context StartProfile(string name, double min = 0) => new(this, name, min);

    /// <summary>Has no effect: nothing is written to a log.</summary>
    public void DumpToDebugLog()
    {
        foreach (var _ in StatisticsList)
        {
        }
    }

    public sealed class Context(TimeProfiler parent, string name, double min) : IDisposable
    {
        private readonly Stopwatch sw = Stopwatch.StartNew();

        public void Dispose()
        {
            sw.Stop();
            parent.Register(name, Watch.ToSeconds(sw), min);
        }
    }

    public sealed class Statistics(string name)
    {
        public string Name { get; } = name;
        public int Count { get; private set; }
        public double Total { get; private set; }
        public double Max { get; private set; }

        internal void Add(double time)
        {
            Total += time;
            Max = Math.Max(Max, time);
            Count++;
        }

        public override string ToString()
            => string.Format("{1:F2}ms Max:{2:F2} Cnt:{3} Avg:{4:F4}ms {0}", Name, Total * 1000, Max * 1000, Count, Total / Count * 1000);
    }
}
