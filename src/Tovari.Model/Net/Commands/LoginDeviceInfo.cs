/*
 * Describes the client's device for LoginCommand, which passes the whole object to the login and
 * then registers Platform and Token. Numbers left unset are 0, so a zero may also mean that
 * nothing was filled in.
 */
namespace Tovari;

[WireType]
public class LoginDeviceInfo
{
    public UserPlatformType Platform { get; set; }

    public string? Token { get; set; }

    public string? OS { get; set; }

    public string? DeviceName { get; set; }

    public long Storage { get; set; }

    public int ScreenWidth { get; set; }

    public int ScreenHeight { get; set; }

    public string? CPU { get; set; }

    public int Core { get; set; }

    public int Frequency { get; set; }

    public int MainMemory { get; set; }

    public string? GPU { get; set; }

    public string? GraphicsAPI { get; set; }

    public int VideoMemory { get; set; }

    public int ShaderLevel { get; set; }

    public DeviceNetworkType NetworkType { get; set; }
}
