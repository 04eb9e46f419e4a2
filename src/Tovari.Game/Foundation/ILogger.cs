/*
 * Decouples callers from the log target; LogService forwards warnings to it.
 */
namespace Tovari;

public interface ILogger
{
    void LogWarning(string msg);
}
