namespace Tovari.Engine;

/// <summary>Notified when a drag that began on another object ends over this one.</summary>
public interface IDropHandler
{
    void OnDrop(SceneObject dragged);
}
