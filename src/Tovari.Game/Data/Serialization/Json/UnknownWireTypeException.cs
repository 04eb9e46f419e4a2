namespace Tovari;

/// <summary>A type that isn't on the list of those that may travel; see <see cref="WireTypeAttribute"/>.</summary>
public class UnknownWireTypeException(string typeName)
    : Exception("Not a wire type: " + (typeName.Length <= MaxNameLength ? typeName : typeName[..MaxNameLength]))
{
    private const int MaxNameLength = 200;
}
