using Tovari.Engine;

namespace Tovari;

/// <summary>Receives the answers of the library that counts installations, and runs the coroutines of <see cref="AttributionUtils"/>.</summary>
public class AttributionCallbacks : Component
{
    /// <summary>How the player found the game; empty until the library has returned it.</summary>
    public string ConversionData { get; private set; } = "";

    /// <summary>The error message of the last request; empty if there was no error.</summary>
    public string ConversionError { get; private set; } = "";

    public void OnConversionDataReceived(string data) => ConversionData = data;

    public void OnConversionDataFailed(string error) => ConversionError = error;

    public void RequestConverionData(IAttributionClient client)
    {
        ConversionData = ConversionError = "";
        client.RequestConversionData(this);
    }
}
