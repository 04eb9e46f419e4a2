/*
 * Tells card rewards from resource rewards; Card is the default value.
 */
namespace Tovari;

public enum NewsRewardType : byte
{
    Card,
    Resource,
}
