namespace Tovari.Engine;

/// <summary>Facts about the machine, as texts for people and numbers for reports. Unknown texts are empty, numbers 0.</summary>
public static class Device
{
    public static string OperatingSystem => throw new NotImplementedException();

    public static string Model => throw new NotImplementedException();

    public static string Processor => throw new NotImplementedException();

    public static int ProcessorCount => throw new NotImplementedException();

    public static int ProcessorMegahertz => throw new NotImplementedException();

    public static int MemoryMegabytes => throw new NotImplementedException();

    /// <summary>Set by the window; without one there is no graphics device to describe.</summary>
    public static GraphicsFacts Graphics { get; set; } = new("", "", 0, 0);

    /// <summary>Stays the same on this machine for this user as long as the data folder is kept.</summary>
    public static string UniqueId => throw new NotImplementedException();

    /// <summary>Two letters, such as "ja".</summary>
    public static string Language => throw new NotImplementedException();

    public static Reachability Reachability => throw new NotImplementedException();
}
