/*
 * Compares and hashes message types by their numeric value; it has no state, so Instance can be
 * shared.
 */
namespace Tovari;

public class DirectMessageTypeComparer : IEqualityComparer<DirectMessageType>
{
    public static readonly DirectMessageTypeComparer Instance = new();

    public bool Equals(DirectMessageType x, DirectMessageType y) => x == y;

    public int GetHashCode(DirectMessageType obj) => (int)obj;
}
