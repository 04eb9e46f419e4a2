namespace Tovari;

/// <summary>Tells from where the elements of one class can be reached.</summary>
public interface IFootPrints
{
    int Range { get; }

    Type Target { get; }

    bool IsReachable(int startPos, MapElement goal);
}
