namespace Tovari;

/// <summary>An object that depends on the paths through a field. The field updates such objects one after another.</summary>
public interface Recalculable
{
    void Recalculate();
}
