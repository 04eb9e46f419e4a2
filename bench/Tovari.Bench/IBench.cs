namespace Tovari.Bench;

/// <summary>A benchmark. It prints its own result and one for comparison from the same run.</summary>
public interface IBench
{
    void Run(TextWriter output);
}
