namespace Tovari;

public static partial class FlatBuffersIndex
{
    /// <summary>One line for each class that exists as a record of its own.</summary>
    private static void AddEntries()
    {
    }
}
