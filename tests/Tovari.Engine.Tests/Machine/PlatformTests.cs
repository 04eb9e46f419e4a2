/*
 * Checks what the engine asks of the operating system: opening addresses in the browser, preparing
 * data folders, and describing the device and the app. Expectations differ between Windows and
 * other systems where the system's own means differ.
 */
namespace Tovari.Engine.Tests;

public sealed class PlatformTests : IDisposable
{
    /// <summary>
    /// Only a name at first: the folder must not exist yet, so that the test sees it being created.
    /// </summary>
    private readonly string folder = Path.Combine(Path.GetTempPath(), Path.GetRandomFileName());

    public void Dispose()
    {
        if (Directory.Exists(folder))
            Directory.Delete(folder, true);
    }

    [Theory]
    [InlineData("https://example.com/a?b=1&c=$(id);%20x", "https://example.com/a?b=1&c=$(id);%20x")]
    [InlineData("https://example.com/a b\"c", "https://example.com/a%20b%22c")]
    [InlineData("HTTP://example.com/城", "http://example.com/%E5%9F%8E")]
    [InlineData("mailto:help@example.com?subject=%E5%95%8F&body=a%26b%3F%0Ac", "mailto:help@example.com?subject=%E5%95%8F&body=a%26b%3F%0Ac")]
    [InlineData("file:///etc/passwd", null)]
    [InlineData("javascript:alert(1)", null)]
    [InlineData("--help", null)]
    [InlineData("/usr/bin/id", null)]
    [InlineData("", null)]
    public void The_browser_receives_only_web_and_mail_addresses_as_a_single_argument(string address, string? argument)
    {
        var start = SystemBrowser.GetStartInfo(address);
        // Windows gets the address as the file to open, other systems as an argument. Single
        // throws if the address was split into several. A refused address gives no start info at
        // all, so both sides are null.
        Assert.Equal(argument, OperatingSystem.IsWindows() ? start?.FileName : start?.ArgumentList.Single());
        Assert.True(start == null || start.UseShellExecute == OperatingSystem.IsWindows());
    }

    [Fact]
    public void Data_folders_are_created_with_access_for_the_user_only()
    {
        var inner = Path.Combine(folder, "new", "data");
        Assert.Equal(inner, Storage.PrepareFolder(inner));
        // PrepareFolder must leave nothing behind in the folder, even if it tries out writing
        // there.
        Assert.Empty(Directory.GetFileSystemEntries(inner));
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute, File.GetUnixFileMode(inner));

        var file = Path.Combine(inner, "file");
        File.WriteAllText(file, "");
        // A file is in the way here, which is answered with an empty path instead of an exception.
        Assert.Equal("", Storage.PrepareFolder(file));
    }

    [Fact]
    public void Device_and_version_information_is_available()
    {
        Assert.All(new[] { Device.OperatingSystem, Device.Model, Device.Processor, AppInfo.Version }, Assert.NotEmpty);
        Assert.InRange(Device.MemoryMegabytes, 100, int.MaxValue);
        // 1 × 10000 + 4 × 100 + 2 = 10402.
        Assert.Equal(10402, AppInfo.ToBuildNumber(new Version(1, 4, 2)));
    }
}
