namespace Tovari;

public partial class ItemSet
{
    [WireType]
    public class Amount(int amount)
    {
        public int InitializeAmount { get; set; } = amount;

        /// <summary>What is still to be given.</summary>
        public int CurrentAmount { get; set; } = amount;
    }
}
