using System.Globalization;
using System.Runtime.InteropServices;

namespace Tovari.Engine;

/// <summary>Information about the machine. Unknown numbers are 0.</summary>
public static class Device
{
    /// <summary>Name and version.</summary>
    public static string OperatingSystem { get; } = RuntimeInformation.OSDescription;

    /// <summary>The model name, or "PC" if it is unknown.</summary>
    public static string Model { get; } = ReadFirstLine("/sys/devices/virtual/dmi/id/product_name") is { Length: > 0 } name ? name : "PC";

    public static string Processor { get; } = ReadValue("/proc/cpuinfo", "model name") is { Length: > 0 } name
        ? name
        : RuntimeInformation.ProcessArchitecture.ToString();

    public static int ProcessorCount => Environment.ProcessorCount;

    public static int ProcessorMegahertz { get; } = (int)ReadNumber("/proc/cpuinfo", "cpu MHz");

    public static int MemoryMegabytes { get; } = (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);

    /// <summary>Set when the window is created. Until then, the texts are empty and the numbers 0.</summary>
    public static GraphicsInfo Graphics { get; set; } = new("", "", 0, 0);

    /// <summary>Whether the machine is connected to any network. A server may still be unreachable.</summary>
    public static Reachability Reachability => Network.Reachability;

    private static double ReadNumber(string file, string key)
        => double.TryParse(ReadValue(file, key).Split(' ')[0], NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? number : 0;

    /// <summary>Returns the text after the colon in the first line that begins with the key; empty if there is none.</summary>
    private static string ReadValue(string file, string key)
    {
        var line = ReadLines(file).FirstOrDefault(l => l.StartsWith(key, StringComparison.Ordinal)) ?? "";
        return line[(line.IndexOf(':') + 1)..].Trim();
    }

    private static string ReadFirstLine(string file) => ReadLines(file).FirstOrDefault("").Trim();

    private static string[] ReadLines(string file)
    {
        try
        {
            return File.ReadAllLines(file);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return [];
        }
    }
}
