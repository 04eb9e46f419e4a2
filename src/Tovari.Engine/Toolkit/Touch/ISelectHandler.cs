namespace Tovari.Engine;

/// <summary>Notified when the object is selected by a press, and when a press elsewhere deselects it.</summary>
public interface ISelectHandler
{
    void OnSelect(bool isSelected);
}
