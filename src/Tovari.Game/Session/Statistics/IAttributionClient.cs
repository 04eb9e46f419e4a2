namespace Tovari;

/// <summary>
/// The library of a service that counts by which way players came. It knows its own keys. Phones have one, a desktop has none.
/// </summary>
public interface IAttributionClient
{
    /// <summary>The library's name for this installation; empty until it has one.</summary>
    string InstallationId { get; }

    /// <param name="isDebug">Keeps what developers do apart from what players do.</param>
    void Start(string currencyCode, bool isDebug);

    void SetCustomerUserId(string userId);

    /// <summary>The answer comes to the callbacks, on the main thread.</summary>
    void RequestConversionData(AttributionCallbacks callbacks);

    void SendEvent(string name, IReadOnlyDictionary<string, string> values);
}
