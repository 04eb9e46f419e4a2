namespace Tovari.Engine;

/// <summary>A widget or renderer whose picture is multiplied by a colour.</summary>
public interface ITinted
{
    Color Color { get; set; }
}
