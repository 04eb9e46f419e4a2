namespace Tovari;

/// <summary>A service of the server that clients can use after the login. They call its methods by sending commands.</summary>
public interface Service
{
    void Initialize(object clientSession, PlayerService playerService);
}
