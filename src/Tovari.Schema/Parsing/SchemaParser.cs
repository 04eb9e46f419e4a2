/*
 * Parses schema text by recursive descent with one token of lookahead. Parse runs ParseStatement
 * until the End token, and each statement either adds a declaration, changes the current namespace
 * or is only checked. The helpers Expect, ExpectSign and TryReadSign compare the lookahead and
 * move on through Advance. The first mistake throws a SchemaException, so no partial list is
 * returned. Names of field types and union tables stay plain text here; SchemaTypes resolves them
 * later, which lets a declaration refer to one that follows it.
 */
using System.Globalization;
using Tovari.Schema.Model;

namespace Tovari.Schema.Parsing;

/// <summary>Reads the part of the FlatBuffers schema language that the game's records need.</summary>
internal sealed class SchemaParser
{
    /// <summary>
    /// Checked both in attribute statements and in attribute lists, so a new attribute must be
    /// added here before a schema can use it.
    /// </summary>
    private static readonly HashSet<string> KnownAttributes = ["identifier", "name", "deprecated", "required", "mutable", "cached"];

    private readonly Scanner scanner;
    private readonly List<Declaration> declarations = [];
    /// <summary>
    /// Applies to the declarations that follow, until the next namespace statement. Empty means no
    /// namespace.
    /// </summary>
    private string currentNamespace = "";
    /// <summary>
    /// The lookahead: already read from the scanner, but not yet consumed. The constructor fills
    /// it, so the parsing methods can rely on it.
    /// </summary>
    private Token token;

    private SchemaParser(string text)
    {
        scanner = new Scanner(text);
        token = scanner.ReadToken();
    }

    public static List<Declaration> Parse(string text)
    {
        var parser = new SchemaParser(text);
        while (parser.token.Kind != TokenKind.End)
            parser.ParseStatement();
        return parser.declarations;
    }

    private void ParseStatement()
    {
        // A documentation comment stands before the keyword, so the scanner attaches it to this
        // token and not to the name. That is why the keyword's documentation is passed on.
        var keyword = Expect(TokenKind.Word, "a declaration");
        switch (keyword.Text)
        {
            // Ignored: only the FlatBuffers schema compiler needs includes, because here all files are read together.
            case "include":
                Expect(TokenKind.Text, "a file name");
                ExpectSign(";");
                return;
            case "attribute":
                // The scanner has removed the quotation marks, so the same check works here and
                // for the unquoted names in lists.
                CheckAttribute(Expect(TokenKind.Text, "the name of an attribute"));
                ExpectSign(";");
                return;
            case "namespace":
                currentNamespace = Expect(TokenKind.Word, "a namespace").Text;
                ExpectSign(";");
                return;
            case "table":
                declarations.Add(ParseTable(keyword.Documentation));
                return;
            case "enum":
                declarations.Add(ParseEnum(keyword.Documentation));
                return;
            case "union":
                declarations.Add(ParseUnion(keyword.Documentation));
                return;
            default:
                throw new SchemaException($"'{keyword.Text}' isn't a declaration. Expected include, attribute, namespace, table, enum or union.", keyword.Position);
        }
    }

    private TableDeclaration ParseTable(string documentation)
    {
        var name = Expect(TokenKind.Word, "the name of the table");
        var attributes = ParseAttributes();
        // The game uses the capital letter to distinguish records from JSON.
        if (attributes.TryGetValue("identifier", out var identifier) && (identifier.Length != 4 || identifier[0] is < 'A' or > 'Z'))
            throw new SchemaException($"The identifier '{identifier}' must have four characters, the first of them a capital letter.", name.Position);
        // The order must be kept, because SchemaTypes.GetFields numbers the slots by it.
        var fields = new List<FieldDeclaration>();
        ExpectSign("{");
        while (!TryReadSign("}"))
            fields.Add(ParseField());
        return new TableDeclaration(currentNamespace, name.Text, documentation, name.Position, attributes, fields);
    }

    private FieldDeclaration ParseField()
    {
        var name = Expect(TokenKind.Word, "the name of a field");
        ExpectSign(":");
        // Only one bracket is read, so a vector of vectors fails at the following Expect.
        var isVector = TryReadSign("[");
        var type = Expect(TokenKind.Word, "a type");
        if (isVector)
            ExpectSign("]");
        // The default is kept as raw text, such as 5, true or the name of an enum member. It can
        // be checked only when the type is resolved, in SchemaTypes.GetDefault.
        var defaultValue = TryReadSign("=") ? Advance().Text : null;
        var attributes = ParseAttributes();
        ExpectSign(";");
        return new FieldDeclaration(
            name.Text, type.Text, isVector, defaultValue, name.Documentation, name.Position, attributes);
    }

    private EnumDeclaration ParseEnum(string documentation)
    {
        var name = Expect(TokenKind.Word, "the name of the enumeration");
        ExpectSign(":");
        var integerType = ParseIntegerType();
        var attributes = ParseAttributes();
        // Without table names, GetNextValue starts at 0.
        var members = ParseMembers(member => null);
        return new EnumDeclaration(
            currentNamespace, name.Text, documentation, name.Position, attributes, integerType, false, members);
    }

    private ScalarType ParseIntegerType()
    {
        var name = Expect(TokenKind.Word, "the integer type of the enumeration");
        // ScalarType also knows bool, which can't be the base of a C# enumeration.
        return ScalarType.Find(name.Text) is { SchemaName: not "bool" } type
            ? type
            : throw new SchemaException($"'{name.Text}' isn't an integer type for an enumeration.", name.Position);
    }

    private EnumDeclaration ParseUnion(string documentation)
    {
        var name = Expect(TokenKind.Word, "the name of the union");
        var attributes = ParseAttributes();
        // "Blade: Items.Sword" names the table explicitly, while "Sword" alone serves as both
        // member and table name.
        var members = ParseMembers(member => TryReadSign(":") ? Expect(TokenKind.Word, "a table").Text : member.Text);
        // The type field of a union has this member as its default. Its table name is null, so
        // CheckMembers doesn't look for a table.
        members.Insert(0, new EnumMember("NONE", 0, null, "", name.Position));
        return new EnumDeclaration(
            currentNamespace, name.Text, documentation, name.Position, attributes, ScalarType.Byte, true, members);
    }

    private List<EnumMember> ParseMembers(Func<Token, string?> parseTableName)
    {
        var members = new List<EnumMember>();
        ExpectSign("{");
        while (!TryReadSign("}"))
        {
            var name = Expect(TokenKind.Word, "a member");
            var table = parseTableName(name);
            // The list holds only the preceding members at this point. "A, B = 5, C" thus gives 0,
            // 5 and 6 in an enumeration, but 1, 5 and 6 in a union.
            var value = TryReadSign("=") ? ParseNumber() : GetNextValue(members, table != null);
            members.Add(new EnumMember(name.Text, value, table, name.Documentation, name.Position));
            // The closing brace is only looked at, because the loop condition consumes it. A comma
            // before it is allowed.
            if (!TryReadSign(",") && token.Text != "}")
                throw CreateUnexpectedTokenError("',' or '}'");
        }

        return members;
    }

    /// <summary>Returns the value of a member that specifies none. Unions start at 1, because 0 is their member NONE.</summary>
    private static long GetNextValue(List<EnumMember> members, bool isUnion) =>
        members.Count > 0 ? members[members.Count - 1].Value + 1 : isUnion ? 1 : 0;

    private long ParseNumber()
    {
        var number = Expect(TokenKind.Number, "a number");
        // Only a leading sign and digits are accepted, so "1.5", "0x10" and numbers beyond the
        // range of long are errors.
        if (!long.TryParse(number.Text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var value))
            throw new SchemaException($"'{number.Text}' is not a whole number.", number.Position);
        return value;
    }

    private Dictionary<string, string> ParseAttributes()
    {
        var attributes = new Dictionary<string, string>();
        // The list is optional, but once opened it needs at least one attribute: "()" is an error.
        if (!TryReadSign("("))
            return attributes;

        do
        {
            var name = Expect(TokenKind.Word, "an attribute");
            CheckAttribute(name);
            // An attribute without a value is stored as an empty text, because HasAttribute only
            // looks for the key. If a name is repeated, the last value wins.
            attributes[name.Text] = TryReadSign(":") ? Advance().Text : "";
        }
        while (TryReadSign(","));

        ExpectSign(")");
        return attributes;
    }

    private static void CheckAttribute(Token name)
    {
        if (!KnownAttributes.Contains(name.Text))
            throw new SchemaException($"The attribute '{name.Text}' is unknown.", name.Position);
    }

    /// <summary>
    /// Returns the consumed token and reads the next one. Calling it at the end is harmless, since
    /// the scanner then returns End again.
    /// </summary>
    private Token Advance()
    {
        var current = token;
        token = scanner.ReadToken();
        return current;
    }

    private Token Expect(TokenKind kind, string description) => token.Kind == kind ? Advance() : throw CreateUnexpectedTokenError(description);

    private void ExpectSign(string sign)
    {
        if (!TryReadSign(sign))
            throw CreateUnexpectedTokenError($"'{sign}'");
    }

    /// <summary>
    /// Consumes the token only if it matches, so callers can test for optional signs. Checking the
    /// kind keeps a quoted ";" from passing as the sign.
    /// </summary>
    private bool TryReadSign(string sign)
    {
        if (token.Kind != TokenKind.Sign || token.Text != sign)
            return false;
        Advance();
        return true;
    }

    private SchemaException CreateUnexpectedTokenError(string expected)
    {
        // The End token has an empty text, which would make the message unclear.
        var found = token.Kind == TokenKind.End ? "the end of the file" : $"'{token.Text}'";
        return new SchemaException($"Expected {expected}, found {found}.", token.Position);
    }
}
