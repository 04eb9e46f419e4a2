namespace Tovari;

/// <summary>A service of the server that clients can call after the login. Each call is a command class.</summary>
public interface Service
{
    void Initialize(object clientSession, PlayerService playerService);
}
