namespace Tovari;

/// <summary>A part of the server that a client reaches after its login. Its calls are command classes.</summary>
public interface Service
{
    void Initialize(object clientSession, PlayerService playerService);
}
