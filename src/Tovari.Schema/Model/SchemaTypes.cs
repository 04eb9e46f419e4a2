using System.Globalization;
using Tovari.Schema.Parsing;

namespace Tovari.Schema.Model;

/// <summary>All declared types by name. Determines the types, slots and defaults of fields.</summary>
internal sealed class SchemaTypes
{
    private readonly Dictionary<string, Declaration> declarations = [];

    public void Add(Declaration declaration)
    {
        if (declarations.ContainsKey(declaration.FullName))
            throw new SchemaException($"'{declaration.FullName}' is declared twice.", declaration.Position);
        declarations.Add(declaration.FullName, declaration);
    }

    /// <summary>Returns whether this declaration was added, and not another one with the same name.</summary>
    public bool Contains(Declaration declaration) => ReferenceEquals(declarations[declaration.FullName], declaration);

    /// <summary>Returns the members of a union that have a table, each with its table.</summary>
    public IEnumerable<(EnumMember Member, TableDeclaration Table)> GetMembersWithTable(EnumDeclaration union) =>
        from member in union.Members
        let table = FindTable(union, member)
        where table != null
        select (member, table);

    /// <summary>Throws if a member of a union names a table that doesn't exist.</summary>
    public void CheckMembers(EnumDeclaration union)
    {
        foreach (var member in union.Members)
        {
            if (member.TableName != null && FindTable(union, member) is null)
                throw new SchemaException($"There is no table '{member.TableName}'.", member.Position);
        }
    }

    /// <summary>Returns the fields of a table, without deprecated ones. The slots of deprecated fields stay reserved.</summary>
    public List<Field> GetFields(TableDeclaration table, out int slotCount)
    {
        var fields = new List<Field>();
        var names = new HashSet<string>();
        slotCount = 0;
        foreach (var declaration in table.Fields)
        {
            foreach (var field in ResolveDeclaredField(table, declaration, slotCount))
            {
                slotCount++;
                if (!names.Add(field.Name))
                    throw new SchemaException($"The field '{field.Name}' is declared twice.", declaration.Position);
                if (!declaration.HasAttribute("deprecated"))
                    fields.Add(field);
            }
        }

        return fields;
    }

    /// <summary>Returns one field, or two for a union: the first specifies which member is stored.</summary>
    private IEnumerable<Field> ResolveDeclaredField(TableDeclaration table, FieldDeclaration field, int index)
    {
        var name = field.Name;
        if (ScalarType.Find(field.TypeName) is { } scalar)
            return [new Field(field, name, index, FieldKind.Scalar, scalar.CodeName, scalar, GetDefault(field, scalar))];
        if (field.TypeName == "string")
            return [new Field(field, name, index, FieldKind.Text, "string", null, "")];

        switch (Find(field.TypeName, table.Namespace))
        {
            case TableDeclaration other:
                return [new Field(field, name, index, FieldKind.Table, other.CodeName, null, "")];
            case EnumDeclaration { IsUnion: true } union when !field.IsVector:
                return
                [
                    new Field(field, name + "Type", index, FieldKind.Scalar, union.CodeName, union.IntegerType, union.CodeName + ".NONE"),
                    new Field(field, name, index + 1, FieldKind.Union, union.CodeName, null, "") { Union = union },
                ];
            case EnumDeclaration { IsUnion: false } type:
                return [new Field(field, name, index, FieldKind.Scalar, type.CodeName, type.IntegerType, GetDefault(field, type))];
            default:
                throw new SchemaException($"The type '{field.TypeName}' is unknown or isn't allowed here.", field.Position);
        }
    }

    private TableDeclaration? FindTable(EnumDeclaration union, EnumMember member) =>
        member.TableName is null ? null : Find(member.TableName, union.Namespace) as TableDeclaration;

    private static string GetDefault(FieldDeclaration field, ScalarType type)
    {
        if (type.SchemaName == "bool")
            return field.Default is null or "false" or "true" ? field.Default ?? "false" : throw CreateInvalidDefaultError(field);
        if (field.Default is null)
            return "0";
        if (!long.TryParse(field.Default, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var value))
            throw CreateInvalidDefaultError(field);
        return value.ToString(CultureInfo.InvariantCulture);
    }

    private static string GetDefault(FieldDeclaration field, EnumDeclaration type)
    {
        if (field.IsVector)
            return "default";
        var member = type.Members.Find(member => field.Default is null ? member.Value == 0 : member.Name == field.Default);
        return member is null ? throw CreateInvalidDefaultError(field) : type.CodeName + "." + member.Name;
    }

    /// <summary>An enumeration field without a default uses 0. That is an error, too, if no member has this value.</summary>
    private static SchemaException CreateInvalidDefaultError(FieldDeclaration field) =>
        new($"'{field.Default ?? "0"}' isn't a valid default for a field of type '{field.TypeName}'.", field.Position);

    /// <summary>Searches the namespace in which a name is used, then its parent namespaces.</summary>
    private Declaration? Find(string name, string currentNamespace)
    {
        while (true)
        {
            if (declarations.TryGetValue(currentNamespace.Length == 0 ? name : currentNamespace + "." + name, out var declaration))
                return declaration;
            if (currentNamespace.Length == 0)
                return null;
            currentNamespace = currentNamespace.Substring(0, Math.Max(0, currentNamespace.LastIndexOf('.')));
        }
    }
}
