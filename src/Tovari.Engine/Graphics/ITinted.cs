namespace Tovari.Engine;

/// <summary>A widget or renderer that is tinted with a colour.</summary>
public interface ITinted
{
    Color Color { get; set; }
}
