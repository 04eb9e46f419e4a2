namespace Tovari;

/// <summary>The way on which the operator's notices reach a device while the game is closed.</summary>
public interface IPushDevice
{
    /// <summary>The device can be reached, or by another way than before.</summary>
    event Action? TokenReceived;

    /// <param name="onToken">Gets the mark by which the operator reaches this device.</param>
    /// <param name="onFailure">Gets the reason.</param>
    void Register(Action<string> onToken, Action<string> onFailure);

    void Subscribe(string topic);

    void Unsubscribe(string topic);
}
