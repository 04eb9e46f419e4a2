namespace Tovari.Engine;

/// <summary>Notified when the object is selected, usually by a press, and when it is deselected, usually by a press elsewhere.</summary>
public interface ISelectHandler
{
    void OnSelect(bool isSelected);
}
