using Tovari;

namespace Velmora;

/// <summary>Materials that cards need for their next stage.</summary>
public partial class EvolutionMaterial(int typeId, int amount) : Item
{
    public override int Number => amount;

    public override string ToString() => $"{typeId} x{amount}";
}
