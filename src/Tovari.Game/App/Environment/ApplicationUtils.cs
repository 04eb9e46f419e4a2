using Tovari.Engine;

namespace Tovari;

/// <summary>Provides information about the program: its version, its device and the address of its developers.</summary>
public static partial class ApplicationUtils
{
    /// <inheritdoc cref="ServerSettings.MailAddress"/>
    public static string Mail_Adress => ServerInfo.Settings.MailAddress;

    /// <summary>Disk space that downloads may use, in bytes.</summary>
    public static long GetAvailableStorage => GetFreeDiskSpace();

    public static long GetAvailableStorageMiB => GetAvailableStorage >> 20;

    /// <summary>Returns the free disk space in bytes. Tests replace this function to simulate a full disk.</summary>
    internal static Func<long> GetFreeDiskSpace { get; set; } = static () => Storage.AvailableBytesOnCacheDrive;

    public static string GetCurrentVersion() => AppInfo.Version;

    public static int GetBuildNumber() => AppInfo.BuildNumber;

    public static string GetProductName() => AppInfo.ProductName;

    /// <summary>Returns the platform that this client reports to servers.</summary>
    public static UserPlatformType GetPlatformType() => UserPlatformType.ANDROID;

    public static string GetDeviceName() => Device.Model;
}
