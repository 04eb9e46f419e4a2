namespace Tovari.Engine;

/// <summary>What has a colour that it multiplies into its looks: widgets and renderers.</summary>
public interface ITinted
{
    Color Color { get; set; }
}
