/*
 * Declares a line type whose methods throw NotImplementedException whenever they are called.
 */
namespace Tovari;

public partial class CSVReader
{
    public class CSVLine
    {
        public string GetString(string key) => throw new NotImplementedException();

        public void ThrowException(string msg) => throw new NotImplementedException();
    }
}
