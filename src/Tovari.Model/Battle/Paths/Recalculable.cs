namespace Tovari;

/// <summary>What depends on the ways through a field. The field brings one of them up to date at a time.</summary>
public interface Recalculable
{
    void Recalculate();
}
