namespace Tovari;

/// <summary>An object that can travel as a record of its own.</summary>
public interface IBaseFlatSerializable
{
    PartialByteArray SerializeRoot();
}
