using Tovari.Schema.Model;

namespace Tovari.Schema.Writing;

internal static class EnumWriter
{
    public static string Write(EnumDeclaration type)
    {
        var code = CodeWriter.ForType(type);
        code.Open($"public enum {type.Name} : {type.Width.CodeName}");
        foreach (var member in type.Members)
        {
            code.Documentation(member.Documentation);
            code.Line($"{member.Name} = {member.Value},");
        }

        code.Close();
        return code.ToString();
    }
}
