namespace Tovari.Engine;

/// <summary>Told when the object is chosen by a press, and when another press goes elsewhere.</summary>
public interface ISelectHandler
{
    void OnSelect(bool isSelected);
}
