namespace Tovari;

/// <summary>A pack of gems for sale.</summary>
[WireType]
public partial class PurchaseItemBaseSetting
{
    /// <summary>"{0}" in it stands for what players call gems.</summary>
    public string DisplayName { get; set; } = "";
}
