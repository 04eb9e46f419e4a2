namespace Tovari;

/// <summary>Updates paths. The field queues such updates to spread them over many frames.</summary>
public interface Recalculable
{
    void Recalculate();
}
