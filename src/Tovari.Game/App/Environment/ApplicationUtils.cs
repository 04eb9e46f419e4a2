using Tovari.Engine;

namespace Tovari;

/// <summary>The program itself: its version, its machine, and the way to its makers.</summary>
public static partial class ApplicationUtils
{
    /// <inheritdoc cref="ServerSettings.MailAddress"/>
    public static string Mail_Adress => ServerInfo.Settings.MailAddress;

    /// <summary>Bytes that downloads may fill.</summary>
    public static long GetAvailableStorage => StorageSource();

    public static long GetAvailableStorageMiB => GetAvailableStorage >> 20;

    /// <summary>Tests may replace it: no machine fills its disk for them.</summary>
    internal static Func<long> StorageSource { get; set; } = static () => Storage.FreeCacheBytes;

    public static string GetCurrentVersion() => AppInfo.Version;

    public static int GetBuildNumber() => AppInfo.BuildNumber;

    public static string GetProductName() => AppInfo.ProductName;

    /// <summary>Servers know this kind of client by that name.</summary>
    public static UserPlatformType GetPlatformType() => UserPlatformType.ANDROID;

    public static string GetDeviceName() => Device.Model;
}
