using Tovari.Engine;

namespace Tovari;

/// <summary>Raises an event in every frame.</summary>
public class VKUIEventPlaceholderComponent : Component
{
    public event Action<VKUIEventPlaceholderComponent>? UpdateEvent;

    protected override void OnUpdate() => UpdateEvent?.Invoke(this);

    protected override void OnDestroy() => UpdateEvent = null;
}

/// <summary>Calls one callback in every frame.</summary>
public class UpdateCallerComponent : Component
{
    public Action? Callback { get; set; }

    protected override void OnUpdate() => Callback.Call();
}
