using Tovari.Engine;

namespace Tovari;

/// <summary>Provides information about the program and the device, and the e-mail address for questions of players.</summary>
public static partial class ApplicationUtils
{
    /// <inheritdoc cref="ServerSettings.MailAddress"/>
    public static string Mail_Adress => ServerInfo.Settings.MailAddress;

    /// <summary>Free space on the drive to which content is downloaded, in bytes.</summary>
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
