namespace Tovari.Engine;

/// <summary>
/// The folders that the program may write to, on any thread. Both exist once they have been asked for.
/// </summary>
public static class Storage
{
    /// <summary>What must last: one folder for each user of the machine.</summary>
    public static string DataFolder => throw new NotImplementedException();

    /// <summary>What can be made again; the system may empty it between two runs.</summary>
    public static string CacheFolder => throw new NotImplementedException();

    /// <summary>Bytes left to this user where <see cref="CacheFolder"/> lies.</summary>
    public static long FreeCacheBytes => throw new NotImplementedException();
}
