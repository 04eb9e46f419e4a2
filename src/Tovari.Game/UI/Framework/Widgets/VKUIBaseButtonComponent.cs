namespace Tovari;

/// <summary>A touch element whose touch sound can be switched off.</summary>
public class VKUIBaseButtonComponent : VKUIElementComponentNGUI
{
    public bool IsEnabledTouchSE { get; set; } = true;
}

/// <summary>A button over something of the field: once the finger has left it, it can't come back to a click.</summary>
public class VKUIHoverButtonComponent : VKUIBaseButtonComponent
{
    protected override void OnDragOver()
    {
    }

    /// <summary>Two fingers that zoom the field may begin on a button over it.</summary>
    protected override void CallClickEvent()
    {
        if (GameEnvironment.GetCameraPinch() is not { WasPinching: true })
            base.CallClickEvent();
    }
}
