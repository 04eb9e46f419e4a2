/*
 * Runs the schema generator in memory on a single schema text and inspects what it returns.
 * Generate wraps the text in a SchemaText, which acts as an additional file of an empty
 * compilation. One test looks at the reported diagnostics, the other at the generated code.
 */
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Text;
using Tovari.Schema;

namespace Tovari.Tests;

public class SchemaGeneratorTests
{
    [Theory]
    [InlineData("table A {\n  X: int\n  Y: int;\n}", 3, "Expected ';', found 'Y'.")]
    [InlineData("table A {\n  X: Missing;\n}", 2, "The type 'Missing' is unknown or isn't allowed here.")]
    [InlineData("table A {\n  X: int;\n  X: long;\n}", 3, "The field 'X' is declared twice.")]
    [InlineData("table A {\n  X: int = many;\n}", 2, "'many' isn't a valid default for a field of type 'int'.")]
    [InlineData("enum E: ubyte { One = 1 }\ntable A {\n  X: E;\n}", 3, "'0' isn't a valid default for a field of type 'E'.")]
    [InlineData("table A {\n  X: int (requird);\n}", 2, "The attribute 'requird' is unknown.")]
    [InlineData("table A { }\ntable A { }", 2, "'A' is declared twice.")]
    [InlineData("table A { }\nunion U { A, B }\ntable C { X: U; }", 2, "There is no table 'B'.")]
    [InlineData("enum E: wide { One }", 1, "'wide' isn't an integer type for an enumeration.")]
    [InlineData("\ntable A (identifier: \"abcd\") { }", 2, "The identifier 'abcd' must have four characters, the first of them a capital letter.")]
    [InlineData("struct S { }", 1, "'struct' isn't a declaration. Expected include, attribute, namespace, table, enum or union.")]
    [InlineData("table A {", 1, "Expected the name of a field, found the end of the file.")]
    public void A_schema_mistake_is_reported_as_an_error_at_its_line(string schema, int line, string message)
    {
        var errors = Generate(schema).Diagnostics;

        // Exactly one error is allowed, so a mistake must not cause further errors after it.
        var error = Assert.Single(errors);
        Assert.Equal((DiagnosticSeverity.Error, message), (error.Severity, error.GetMessage()));
        var location = error.Location.GetLineSpan();
        // Roslyn counts lines from 0, hence the added 1.
        Assert.Equal(("Records/Wrong.fbs", line), (location.Path, location.StartLinePosition.Line + 1));
    }

    [Fact]
    public void Schema_comments_are_copied_into_the_generated_code()
    {
        var code = Generate("/// All that <one> owns.\ntable A { }").GeneratedTrees.Single().ToString();

        // The comment becomes XML documentation, where unescaped angle brackets would be read as a
        // tag.
        Assert.Contains("/// All that &lt;one&gt; owns.", code);
    }

    private static GeneratorDriverRunResult Generate(string schema) =>
        CSharpGeneratorDriver.Create(new SchemaGenerator())
            .AddAdditionalTexts([new SchemaText(schema)])
            .RunGenerators(CSharpCompilation.Create("Records"))
            .GetRunResult();

    private sealed class SchemaText(string text) : AdditionalText
    {
        /// <summary>
        /// Diagnostics must carry this path, which the error test compares.
        /// </summary>
        public override string Path => "Records/Wrong.fbs";

        public override SourceText GetText(CancellationToken cancellationToken = default) => SourceText.From(text);
    }
}
