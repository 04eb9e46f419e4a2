using Tovari.Engine;

namespace Tovari;

/// <summary>The settings and services that the whole program shares.</summary>
public static partial class GameEnvironment
{
    public static VokSettings GetVokSettings() => World.Current.State<VokSettings>();

    public static ServerInfo GetServerInfo() => throw new NotImplementedException();
}
