namespace Tovari;

/// <summary>The library of a service that records how players found the game. On desktops, there is none.</summary>
public interface IAttributionClient
{
    /// <summary>The id that the library has assigned to this installation; empty until then.</summary>
    string InstallationId { get; }

    /// <param name="isDebug">Whether to run in debug mode, as with a test server.</param>
    void Start(string currencyCode, bool isDebug);

    void SetCustomerUserId(string userId);

    /// <summary>Requests how the player found the game. The answer is passed to the callbacks.</summary>
    void RequestConversionData(AttributionCallbacks callbacks);

    void SendEvent(string name, IReadOnlyDictionary<string, string> values);
}
