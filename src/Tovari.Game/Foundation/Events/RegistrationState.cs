namespace Tovari;

/// <summary>A handler that was added somewhere and can be taken out again, once.</summary>
public interface RegistrationState
{
    void Unregister();

    bool IsRegistered { get; set; }
}
