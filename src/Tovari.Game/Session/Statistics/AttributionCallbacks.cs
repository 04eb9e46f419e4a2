using Tovari.Engine;

namespace Tovari;

/// <summary>Takes the answers of the library that counts installs, and runs what waits for them.</summary>
public class AttributionCallbacks : Component
{
    /// <summary>By which way the player came; empty until the library knows.</summary>
    public string ConversionData { get; private set; } = "";

    /// <summary>Why it couldn't tell; empty when nothing went wrong.</summary>
    public string ConversionError { get; private set; } = "";

    public void OnConversionDataReceived(string data) => ConversionData = data;

    public void OnConversionDataFailed(string error) => ConversionError = error;

    public void RequestConverionData(IAttributionClient client)
    {
        ConversionData = ConversionError = "";
        client.RequestConversionData(this);
    }
}
