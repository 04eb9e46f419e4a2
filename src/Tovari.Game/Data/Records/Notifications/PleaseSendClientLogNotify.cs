namespace Tovari;

/// <summary>The makers want to see the client log.</summary>
[WireType]
public class PleaseSendClientLogNotify;
