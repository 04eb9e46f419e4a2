namespace Tovari.Bench;

/// <summary>A benchmark. Many benchmarks also measure another solution in the same run, for comparison.</summary>
public interface IBench
{
    void Run(TextWriter output);
}
