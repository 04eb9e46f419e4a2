namespace Tovari;

/// <summary>The push service of a device, which receives the operator's notifications while the game is closed.</summary>
public interface IPushDevice
{
    /// <summary>Raised when the device has received its push token, or a new one.</summary>
    event Action? TokenReceived;

    /// <param name="onToken">Receives the push token.</param>
    /// <param name="onFailure">Receives the error message.</param>
    void Register(Action<string> onToken, Action<string> onFailure);

    void Subscribe(string topic);

    void Unsubscribe(string topic);
}
