/*
 * Tells which platform a client runs on, for DispatchService.CheckVersion.
 */
namespace Tovari;

public enum UserPlatformType : byte
{
    EDITOR,
    ANDROID,
    IOS,
}
