namespace Tovari.Bench;

/// <summary>A benchmark, which prints its result. Most also print a result for comparison, from the same run.</summary>
public interface IBench
{
    void Run(TextWriter output);
}
