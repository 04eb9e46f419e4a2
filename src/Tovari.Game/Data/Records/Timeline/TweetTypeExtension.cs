/*
 * Answers false for plain posts and true for every other type.
 */
namespace Tovari;

public static class TweetTypeExtension
{
    public static bool IsNeedNotifyForMyself(this TweetType type) => type != TweetType.Default;
}
