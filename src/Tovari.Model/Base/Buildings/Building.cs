namespace Tovari;

/// <summary>A map element that players build. Units attack it, and its destruction counts for the destruction percentage.</summary>
public abstract class Building : MapElement
{
    protected Building()
    {
    }

    protected Building(int level, int subId = 0) : base(level, subId)
    {
    }
}
