/*
 * Writes an enumeration as C# source: the header, the integer type as its base, then the members
 * in their given order, each with an explicit value.
 */
using Tovari.Schema.Model;

namespace Tovari.Schema.Writing;

internal static class EnumWriter
{
    public static string Write(EnumDeclaration type)
    {
        var code = CodeWriter.CreateWithHeader(type);
        code.OpenBlock($"public enum {type.Name} : {type.IntegerType.CodeName}");
        foreach (var member in type.Members)
        {
            code.WriteDocumentation(member.Documentation);
            code.WriteLine($"{member.Name} = {member.Value},");
        }

        code.CloseBlock();
        return code.ToString();
    }
}
