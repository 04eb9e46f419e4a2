namespace Tovari.Bench;

/// <summary>One measurement. It prints its own figure and that of a peer taken in the same run.</summary>
public interface IBench
{
    void Run(TextWriter output);
}
