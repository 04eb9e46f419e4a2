namespace Tovari;

/// <summary>Where the servers of one installation are.</summary>
public partial class ServerInfo
{
    public string GetURL(URLType urlType, params object[] args) => throw new NotImplementedException();
}
