using System.Globalization;

namespace Tovari;

public partial class GMap<T>
{
    public void Dump() => Dump("dump.csv");

    /// <summary>Writes the cells as a table, one line a row.</summary>
    public void Dump(string fileName)
    {
        using var file = new StreamWriter(fileName);
        for (var pos = 0; pos < rawData.Length; pos++)
        {
            file.Write(string.Format(CultureInfo.InvariantCulture, "{0,2},", rawData[pos]));
            if ((pos + 1) % width == 0)
                file.WriteLine();
        }
    }
}
