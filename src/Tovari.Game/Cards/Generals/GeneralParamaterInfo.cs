namespace Tovari;

/// <summary>A value that the dialogs of generals show.</summary>
[WireType]
public partial class GeneralParamaterInfo
{
    public string Name { get; set; } = "";

    public int Value { get; set; }

    public string ValueKey { get; set; } = "";

    public string Unit { get; set; } = "";

    public override string ToString() => $"{Name} {Value} {ValueKey} {Unit}";
}
