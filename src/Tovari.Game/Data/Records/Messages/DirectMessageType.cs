/*
 * The kinds of direct message, which subclasses report through DirectMessage.Type.
 */
namespace Tovari;

public enum DirectMessageType : byte
{
    Message,
    FriendRequest,
    Support,
}
