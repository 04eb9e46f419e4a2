/*
 * Compares tweet types by value and hashes them by their number, which spares hashed collections
 * the boxing.
 */
namespace Tovari;

public class TweetTypeComparer : IEqualityComparer<TweetType>
{
    public static readonly TweetTypeComparer Instance = new();

    public bool Equals(TweetType x, TweetType y) => x == y;

    public int GetHashCode(TweetType obj) => (int)obj;
}
