namespace Tovari;

public partial class Stamp : IComparable<Stamp>
{
    /// <summary>The order in which players see their stamps.</summary>
    public int CompareTo(Stamp? other) => other == null
        ? 1
        : (DisplayOrder, ParentId, Id).CompareTo((other.DisplayOrder, other.ParentId, other.Id));
}
