namespace Tovari;

/// <summary>Where the servers of one installation are.</summary>
public class ServerInfo
{
    public string GetURL(URLType urlType, params object[] args) => throw new NotImplementedException();
}
